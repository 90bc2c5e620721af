// Frames of sheets and whole pictures.
#include "engine/inside/painter.h"

// Shows a part of a texture; a whole picture becomes a frame that spans its texture. A size that
// still equals the old frame's follows the new one, another stays: going from 40 to 60 wide, a
// width of 40 becomes 60, but 50 remains.
void Image::setFrame(const Frame& next) {
    if (removed()) return;
    if (width == frame.area.width()) width = next.area.width();
    if (height == frame.area.height()) height = next.area.height();
    frame = next;
}

void Image::draw(Painter& painter) { painter.picture(frame.texture, frame.area, ownBox(), {.tint = tint, .grey = grey}); }

bool Image::isOpaque() const { return frame.texture && frame.texture->isOpaque(); }

Ref<Image> Group::image(const Frame& frame, ImageOptions options) {
    auto made = make<Image>();
    made->frame = frame;
    // An empty frame has nothing to prepare. From a grey of 1 on, the grey version is prepared
    // instead of the coloured one.
    if (auto* pixels = frame ? frame.texture->part(frame.area).texture : nullptr)
        (options.grey < 1 ? *pixels : pixels->grey()).prepare();
    made->x = options.x, made->y = options.y;
    made->width = options.width > 0 ? options.width : frame.area.width();
    made->height = options.height > 0 ? options.height : frame.area.height();
    made->anchor = options.anchor;
    made->setScale(options.scale);
    made->rotation = options.rotation, made->alpha = options.alpha, made->visible = options.visible;
    made->tint = options.tint, made->grey = options.grey;
    return made;
}

Ref<Image> Group::image(const Picture& picture, ImageOptions options) {
    return image(Frame{picture.texture, {0, 0, picture.width, picture.height}}, options);
}

/*
 * Keeps vertices in a GL buffer and draws from it by a layout given at creation. Without graphics
 * no buffer is made, and draw then does nothing.
 */
#include "engine/render/Mesh.h"

#include "engine/render/Surface.h"

#include <GLES2/gl2.h>

namespace engine {

Mesh* Mesh::create(const void* vertices, size_t bytes, int stride, std::vector<Attribute> layout) {
    auto* mesh = new Mesh;
    mesh->_stride = stride;
    mesh->_layout = std::move(layout);
    mesh->setVertices(vertices, bytes);
    mesh->autorelease();
    return mesh;
}

Mesh::~Mesh() {
    if (_buffer && Surface::current()) glDeleteBuffers(1, &_buffer);
}

void Mesh::setVertices(const void* vertices, size_t bytes) {
    if (!Surface::current()) return;
    if (!_buffer) glGenBuffers(1, &_buffer);
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), vertices, GL_STATIC_DRAW);
    // While a buffer is bound, GL takes attribute pointers for offsets into it, which would
    // mislead code that passes addresses.
    glBindBuffer(GL_ARRAY_BUFFER, 0);
}

void Mesh::draw(Mode mode, int first, int count) {
    if (!_buffer || !Surface::current()) return;
    glBindBuffer(GL_ARRAY_BUFFER, _buffer);
    // Attributes 0 to 2 may still be on from earlier drawing; those missing in this layout would
    // read stale pointers.
    for (int i = 0; i < 3; ++i) glDisableVertexAttribArray(i);
    for (const Attribute& a : _layout) {
        glEnableVertexAttribArray(a.index);
        // The flag picks the type and also normalises: a byte of 255 arrives as 1.0.
        glVertexAttribPointer(a.index, a.components, a.bytes ? GL_UNSIGNED_BYTE : GL_FLOAT, a.bytes, _stride,
                              reinterpret_cast<const void*>(intptr_t(a.offset)));
    }
    glDrawArrays(GLenum(mode), first, count);
    for (const Attribute& a : _layout) glDisableVertexAttribArray(a.index);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
}

}   // namespace engine

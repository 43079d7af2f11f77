#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace OrvikGames::Tamsic::Art {

// Words that describe what is to be shown, the most telling first: {"Lancer", "duellist", "Epic", "Aurelan"}.
using Words = std::vector<std::string>;

// Shapes and colours, out of which drawings are put together; stencils/README.md tells how they are written. Any thread
// may draw.
class Stencils final {
 public:
  // These two throw std::invalid_argument for a mistake in the files.
  explicit Stencils(std::span<const std::string_view> files);
  ~Stencils();

  // As an SVG document.
  std::string Draw(std::string_view picture, const Words& words) const;

 private:
  struct Library;
  class Drawing;
  const std::unique_ptr<Library> library_;
};

// The texts of stencils/*.xml, which the build puts into the program.
std::span<const std::string_view> StencilFiles();

}  // namespace OrvikGames::Tamsic::Art

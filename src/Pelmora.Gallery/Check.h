#pragma once

namespace Pelmora::Gallery {

// Draws all samples without a window and prints all faults, for example a text that does not fit, or a sample that does
// not look like its picture in tests/Pelmora.Gallery. If `replacesPictures`, that is no fault: the sample gets a new
// picture. Returns 1 if there are faults, otherwise 0.
int Check(bool replacesPictures);

}  // namespace Pelmora::Gallery

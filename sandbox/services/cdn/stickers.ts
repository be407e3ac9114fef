/*
 * Registers an SVG document for each chat sticker, once, when the module loads. The list is cut
 * into names, and a name's place in it gives the number in the file name. A document holds just
 * the placeholder of `emojiShape`, so registering doesn't need the large emoji set; `withShapes`
 * can put the shape in later.
 */
import { documents } from '.'
import { emojiShape } from './shapes'

/** The emoji for each chat sticker, in file order from "100.png" to "205.png". */
const faces = `
  slightly-smiling-face face-with-diagonal-mouth smiling-face-with-heart-eyes hushed-face smiling-face-with-sunglasses
  crying-face smiling-face-with-smiling-eyes zipper-mouth-face sleeping-face loudly-crying-face grimacing-face pouting-face
  winking-face-with-tongue beaming-face-with-smiling-eyes astonished-face frowning-face confounded-face exploding-head
  face-vomiting face-with-hand-over-mouth smiling-face unamused-face face-with-monocle yawning-face
  face-screaming-in-fear grinning-face-with-big-eyes relieved-face face-with-symbols-on-mouth thinking-face shushing-face
  face-with-spiral-eyes weary-face skull hammer waving-hand downcast-face-with-sweat
  nose clapping-hands smirking-face face-with-steam-from-nose face-with-raised-eyebrow pensive-face
  face-holding-back-tears smiling-face-with-horns face-blowing-a-kiss pleading-face grinning-face-with-smiling-eyes face-with-medical-mask

  flushed-face face-with-tears-of-joy fearful-face disappointed-face expressionless-face grinning-squinting-face
  person-facepalming winking-face nerd-face slightly-frowning-face partying-face face-savoring-food
  flexed-biceps grinning-face-with-sweat face-with-open-eyes-and-hand-over-mouth neutral-face cowboy-hat-face dog-face
  person-gesturing-ok face-with-head-bandage star-struck face-with-rolling-eyes call-me-hand face-with-peeking-eye
  face-exhaling smiling-face-with-tear melting-face kiss-mark red-heart broken-heart
  hugging-face thumbs-up thumbs-down handshake victory-hand right-facing-fist
  index-pointing-up oncoming-fist ok-hand folded-hands beer-mug hot-beverage
  birthday-cake rose wilted-flower kitchen-knife bomb pile-of-poo

  crescent-moon sun-with-face party-popper wrapped-gift red-envelope money-bag red-paper-lantern fireworks watermelon pig-face
`
// `trim` has to come before `split`: the list begins with a line break, and an empty first name
// would take 100 and push each sticker one number on.
faces
  .trim()
  .split(/\s+/)
  .forEach((name, at) => {
    const text = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${emojiShape(name)}</svg>`
    // The third name, `smiling-face-with-heart-eyes`, has `at` 2 and so becomes `102.png`. A name
    // put in the middle would renumber those after it.
    documents.set(`zozive_daz/static/img/emojiNew/${100 + at}.png`, { type: 'image/svg+xml', text })
  })

// What the home tab can do without: it has no fields, no popups and no page below. `withStyles` loads this file before
// anything else is shown.
import { edgeSwipe } from './edgeSwipe'
import { followKeyboard } from './keyboard'
import './popups'
import { running } from './running'
import { readTypedText } from './typedText'

for (const start of [edgeSwipe, readTypedText, followKeyboard]) start(running.signal)

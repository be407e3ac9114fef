/*
 * Declares the sweep tests for the third eighth of the pages.
 */
import { sweepShard } from './sweep'

sweepShard(3)

/*
 * Declares the sweep tests for the first eighth of the pages.
 */
import { sweepShard } from './sweep'

sweepShard(1)

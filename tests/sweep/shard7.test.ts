/*
 * Declares the sweep tests for the seventh eighth of the pages.
 */
import { sweepShard } from './sweep'

sweepShard(7)

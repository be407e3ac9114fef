/*
 * Declares the sweep tests for the last eighth of the pages.
 */
import { sweepShard } from './sweep'

sweepShard(8)

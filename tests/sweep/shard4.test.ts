/*
 * Declares the sweep tests for the fourth eighth of the pages.
 */
import { sweepShard } from './sweep'

sweepShard(4)

/*
 * Declares the sweep tests for the second eighth of the pages.
 */
import { sweepShard } from './sweep'

sweepShard(2)

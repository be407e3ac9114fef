/*
 * Declares the sweep tests for the fifth eighth of the pages.
 */
import { sweepShard } from './sweep'

sweepShard(5)

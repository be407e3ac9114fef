/*
 * Declares the sweep tests for the sixth eighth of the pages.
 */
import { sweepShard } from './sweep'

sweepShard(6)

/*
 * Describes which fields usage rules and service groups must have.
 */
import { isTextOrNumber, listOf, recordWith } from '@/kit/shape'

export const isUsageRule = recordWith({ brand_name: isTextOrNumber, brand_val: isTextOrNumber })
export const isServiceGroup = recordWith({ attribute: listOf(recordWith()) })

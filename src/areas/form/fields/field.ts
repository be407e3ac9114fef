import type { RegionLists } from '@/common/regions/cascade'
import type { LocalFile } from '@/kit/device'
import type { Answer } from '../api'
import type { Format } from './format'

export interface Option {
  name: string
  isDefault: boolean
}

/** A field as the pages hold it. */
export interface Field {
  title: string
  key: string
  type: string
  placeholder: string
  options: Option[]
  format: Format
  value: Answer
  /** Completes the answer before the form is sent. Where that fails, the user is told and the action ends. */
  finish?: () => Promise<void>
}

/** How a page's fields behave. */
export interface FieldSettings {
  /** "preview": as a member would find them, but inert. "answers": what the user has sent. */
  mode: 'fill' | 'preview' | 'answers'
  /** The work log stars every field, tests only that its texts are filled in, and doesn't limit their length. */
  isLog?: boolean
  /** Asks for one picture. */
  pickPicture?: () => Promise<LocalFile[]>
}

/** What every field's input is given besides its answer. */
export interface InputProps {
  field: Field
  settings: FieldSettings
  regions: RegionLists | undefined
}

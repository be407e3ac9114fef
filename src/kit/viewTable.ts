import type { Component } from 'vue'

/** Every page file with the list of chunks that it needs. It grows with the app, so it stays out of the entry file. */
export const viewTable = import.meta.glob<Component>('../pages/**/*.vue', { import: 'default' })

/*
 * Checks two pieces of the build on small inputs: which store secret a command and mode end up
 * with, and which page `linkTargets` reads out of a click handler into `data-to`.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { resolveConfig } from 'vite'
import { compileScript, parse } from 'vue/compiler-sfc'
import { linkTargets } from '../../build/linkTargets'
import { sandbox } from '../../sandbox/vite'

afterEach(() => vi.unstubAllEnvs())

test.each([
  ['build', 'production', ''],
  ['build', 'sandbox', 'of the sandbox'],
  ['serve', 'development', 'of the sandbox'],
] as const)("%s in mode %s has the store's secret '%s'", async (command, mode, secret) => {
  // Values from the shell could decide the result, so both are unset until `afterEach` restores
  // them.
  vi.stubEnv('VITE_STORE_KEY', undefined)
  vi.stubEnv('VITE_STORE_SECRET', undefined)
  const { env } = await resolveConfig({ configFile: false, envDir: false, mode, plugins: [sandbox()] }, command)
  expect(env.VITE_STORE_SECRET ?? '').toBe(secret)
})

test.each([
  [`@click.stop="ready && openPage('pages/cart/cart', { id })"`, `'pages/cart/cart'`],
  [`@click="openPage(entry.route)"`, 'entry.route'],
  // Evaluated while rendering, these could throw.
  [`@click="row && openPage(row.route)"`, undefined],
  [`@click="openPage($event.route)"`, undefined],
])('<button %s> prefetches %s', (click, page) => {
  const { descriptor } = parse(`<script setup>const entry = {}</script>\n<template><button ${click} /></template>`)
  const { content } = compileScript(descriptor, {
    id: 'test',
    inlineTemplate: true,
    templateOptions: { compilerOptions: { nodeTransforms: [linkTargets] } },
  })
  // Reads the expression up to the next comma or blank in the compiled code. Without the attribute
  // there is no match, which gives the `undefined` of the last two rows.
  expect(/"data-to": ([^,\s]+)/.exec(content)?.[1]).toBe(page)
})

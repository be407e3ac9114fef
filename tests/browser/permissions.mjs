/**
 * Grants permissions on the sandbox's first phone, so that no card asks for them.
 * @param {string} address
 * @param {string[]} names Such as "CAMERA".
 */
export async function allowPermissions(address, names) {
  const post = (/** @type {string} */ path, /** @type {object} */ body) =>
    fetch(new URL(`/sandbox/phone/${path}`, address), { method: 'POST', body: JSON.stringify(body) })
  for (const name of names) {
    const asked = await post('ask', { phone: '1', kind: 'permission', fields: { name: `android.permission.${name}` } })
    const { card } = await asked.json()
    if (card) await post('answer', { id: card.id, label: 'Allow', typed: '' })
  }
}

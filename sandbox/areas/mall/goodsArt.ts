import { drawings, emoji } from '../../services/cdn/shapes'

/*
 * Drawings of what is sold, where the emoji set has none or shows something else: its guitar is an electric one, its
 * grapes are blue. A seed names them like any emoji.
 */

const gradient = (id: string, stops: string[], direction = 'x2="1" y2="0"') =>
  `<linearGradient id="${id}" ${direction}>${stops.map((colour, i) => `<stop offset="${i / (stops.length - 1)}" stop-color="${colour}"/>`).join('')}</linearGradient>`

/* ---- tea ---- */

const teaTin = (name: string, [light, dark]: [string, string], label: string) =>
  drawings.set(
    `tin-of-${name}`,
    `<defs>${gradient(`tin-${name}`, [dark, light, dark])}${gradient('tin-shade', ['#0003', '#fff3', '#0004'])}</defs>
    <rect x="7" y="8" width="18" height="21" rx="2.4" fill="url(#tin-${name})"/>
    <rect x="6.4" y="3.6" width="19.2" height="6" rx="1.8" fill="url(#tin-${name})"/><rect x="6.4" y="3.6" width="19.2" height="6" rx="1.8" fill="url(#tin-shade)"/>
    <rect x="10" y="12.4" width="12" height="13" rx="1.4" fill="#fffaf0"/>${emoji(label, 11.4, 14.3, 9.2)}`,
  )
teaTin('green-tea', ['#7cc08c', '#2f7d52'], 'herb')
teaTin('black-tea', ['#e0604a', '#98281f'], 'fallen-leaf')
teaTin('white-tea', ['#c3cde0', '#7584a4'], 'crescent-moon')
teaTin('jasmine-tea', ['#8fd0c4', '#32877c'], 'white-flower')
teaTin('osmanthus-tea', ['#f4cf6a', '#c18a1d'], 'blossom')
teaTin('citrus-tea', ['#b5c95a', '#66802a'], 'tangerine')
teaTin('buckwheat-tea', ['#d9b07a', '#94683a'], 'sheaf-of-rice')
teaTin('spring-tea', ['#b9dd7e', '#6a9c3a'], 'seedling')

drawings.set(
  'tea-cake',
  `<defs><radialGradient id="cake"><stop offset=".55" stop-color="#fdf8ec"/><stop offset="1" stop-color="#ddcfb2"/></radialGradient></defs>
  <circle cx="16" cy="16" r="13.4" fill="url(#cake)"/>
  <g stroke="#cdbd9b" stroke-width=".5" stroke-linecap="round">${Array.from({ length: 16 }, (_, i) => `<path d="M16 4.2v2.6" transform="rotate(${i * 22.5} 16 16)"/>`).join('')}</g>
  <circle cx="16" cy="16" r="7.6" fill="none" stroke="#b8352a" stroke-width=".9"/>${emoji('herb', 10.8, 10.8, 10.4)}`,
)

const porcelain = gradient('porcelain', ['#dfe5ee', '#ffffff', '#ccd5e2'])
drawings.set(
  'teacup-without-handle',
  `<defs>${porcelain}</defs><g fill="url(#porcelain)"><ellipse cx="16" cy="26.6" rx="12.6" ry="2.8"/><path d="M12 24.5h8l1 2.6H11z"/>
  <path d="M5.6 13.4h20.8c0 6.6-3.8 11.8-8 11.8h-4.8c-4.2 0-8-5.2-8-11.8z"/><path d="M7.4 12.6c1.4-3.7 4.8-5.6 8.6-5.6s7.2 1.9 8.6 5.6z"/><circle cx="16" cy="5.8" r="1.9"/></g>
  <path d="M5.6 13h20.8" stroke="#aab6c8" stroke-width=".8"/>
  <g fill="none" stroke="#3d6fb6" stroke-width=".9" stroke-linecap="round"><path d="M10 19.6c2-3 4-3 6 0s4 3 6 0"/><path d="M11.6 10.6c1.4-1.2 2.8-1.8 4.4-1.8s3 .6 4.4 1.8"/></g>
  <g fill="#3d6fb6"><circle cx="13" cy="20.4" r=".9"/><circle cx="19" cy="17.6" r=".9"/></g>`,
)
drawings.set(
  'tea-tray',
  `<defs>${gradient('tray', ['#d9a766', '#a87237'], 'x2="0" y2="1"')}</defs>${emoji('teapot', 3, 5, 15)}${emoji('teacup-without-handle', 18, 10.6, 9.6)}
  <rect x="1.6" y="19.4" width="28.8" height="7.6" rx="2" fill="url(#tray)"/>
  <g stroke="#7d5222" stroke-width=".6">${Array.from({ length: 8 }, (_, i) => `<path d="M${4.6 + i * 3.3} 21v2.6"/>`).join('')}</g>`,
)

drawings.set(
  'table-runner',
  `<defs>${gradient('indigo', ['#4f7fc0', '#27508f'], 'x2="1" y2="1"')}</defs><g transform="rotate(-24 16 16)"><rect x="1" y="9" width="30" height="14" rx="1" fill="url(#indigo)"/>
  <g fill="none" stroke="#e9f0fa" stroke-width=".9"><path d="M1 11.4h30M1 20.6h30"/>${[7, 16, 25].map(x => `<circle cx="${x}" cy="16" r="2.9" stroke-dasharray="1.2 .6"/><circle cx="${x}" cy="16" r="1" fill="#e9f0fa"/>`).join('')}</g>
  <g stroke="#27508f" stroke-width=".7">${[10, 12.5, 15, 17.5, 20, 22].map(y => `<path d="M-1 ${y}h2M31 ${y}h2"/>`).join('')}</g></g>`,
)

/* ---- the mall ---- */

// Most of the emoji's mushrooms are toadstools.
drawings.set('mushroom', emoji('brown-mushroom', 0, 0, 32))

const grape = (x: number, y: number) => `<circle cx="${x}" cy="${y}" r="3.8" fill="url(#grape)"/>`
drawings.set(
  'grapes',
  `<defs><radialGradient id="grape" cx=".36" cy=".3" r=".75"><stop stop-color="#eaf7b4"/><stop offset=".55" stop-color="#a8d04c"/><stop offset="1" stop-color="#6d9c26"/></radialGradient></defs>
  <path d="M16.4 9.4c-.2-2.8.2-5 1.4-6.8" fill="none" stroke="#8a6238" stroke-width="1.5" stroke-linecap="round"/>
  <path d="M15.6 7.600C12 8.4 8.2 7 7 3.400c3.6-1.4 7.6.2 8.6 4.200z" fill="#3f9a48"/>
  ${[7, 13, 19, 25].map(x => grape(x, 12.4)).join('')}${[10, 16, 22].map(x => grape(x, 17.2)).join('')}${[13, 19].map(x => grape(x, 22)).join('')}${grape(16, 26.8)}`,
)
drawings.set(
  'guitar',
  `<defs>${gradient('spruce', ['#f3c882', '#c47e35'], 'x2="1" y2="1"')}</defs><g transform="rotate(38 16 16)">
  <rect x="14.2" y="-3.6" width="3.6" height="5" rx=".9" fill="#5a3418"/><rect x="14.9" y="0" width="2.2" height="16" fill="#75451f"/>
  <path d="M16 11.200c3.6 0 5.4 1.9 5.4 4.3 0 1.7-.7 2.4-.7 3.5 0 1.5 2.5 2.5 2.5 6.1 0 4-3 6.9-7.2 6.900s-7.2-2.9-7.2-6.900c0-3.6 2.5-4.6 2.5-6.1 0-1.1-.7-1.8-.7-3.5 0-2.4 1.8-4.3 5.4-4.300z" fill="url(#spruce)" stroke="#8a5220" stroke-width=".7"/>
  <rect x="14.9" y="9" width="2.2" height="8" fill="#75451f"/><circle cx="16" cy="19.4" r="2.5" fill="#3f2410"/><rect x="13" y="26" width="6" height="1.3" rx=".5" fill="#5a3418"/>
  <path d="M15.5 0v26M16.5 0v26" stroke="#fff8" stroke-width=".25"/></g>`,
)
drawings.set(
  'thermos',
  `<defs>${gradient('flask', ['#8fc3de', '#d8eef8', '#7fb2cf'])}</defs><path d="M17.5 7.5 19.4 1.800l3-.8" fill="none" stroke="#e8836b" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round"/>
  <path d="M9.4 11h13.200l-1 17.600a2.4 2.4 0 0 1-2.4 2.200h-6.400a2.4 2.4 0 0 1-2.4-2.200z" fill="url(#flask)"/><rect x="8.4" y="6.8" width="15.2" height="5.2" rx="1.8" fill="#f7f9fb"/><rect x="8.4" y="10.6" width="15.2" height="1.4" rx=".7" fill="#c9d5de"/>`,
)
drawings.set(
  'tissue-box',
  `<defs>${gradient('carton', ['#dcc595', '#b99a5f'], 'x2="0" y2="1"')}</defs><path d="M10 16c-.6-4 1.2-5.6.4-9.6 2.2 1.2 3.4.2 5.2-1.8 1.2 2.2 3.4 2 6 1.2-1.4 4 .8 6 .2 10.200z" fill="#fff" stroke="#dfe3e8" stroke-width=".5"/>
  <path d="M5.5 13.600h21l3 4.400h-27z" fill="#ead9b3"/><path d="M9.6 16h12.8" stroke="#8f7440" stroke-width="1.4" stroke-linecap="round"/>
  <path d="M10.2 15.600c.2-1.6.3-2.8.2-4l11.2.2c-.2 1.3 0 2.5.2 3.800z" fill="#fff"/><rect x="2.5" y="18" width="27" height="10" rx="1.2" fill="url(#carton)"/>${emoji('herb', 12.4, 19.4, 7.2)}`,
)

const recoloured = (name: string, filter: string) =>
  drawings.set(name, `<filter id="${name}">${filter}</filter><g filter="url(#${name})">${emoji(name, 0, 0, 32)}</g>`)
recoloured('scarf', '<feColorMatrix type="hueRotate" values="232"/>')
recoloured(
  't-shirt',
  '<feColorMatrix type="saturate" values="0"/><feColorMatrix values=".5 0 0 0 .56 0 .5 0 0 .56 0 0 .5 0 .57 0 0 0 1 0"/>',
)

import { documents } from '../../../services/cdn'

/** Behind the white heading of the older refund pages. */
documents.set('zozive_daz/static/topBg.png', {
  type: 'image/svg+xml',
  text: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 750 200" width="750" height="200">
    <defs><linearGradient id="ground"><stop stop-color="#e8442e"/><stop offset="1" stop-color="#f7794f"/></linearGradient></defs>
    <path fill="url(#ground)" d="M0 0h750v200H0z"/>
    <g fill="#fff" opacity=".1"><circle cx="660" cy="190" r="150"/><circle cx="740" cy="20" r="90"/></g>
    <path d="M650 52l52 24v52l-52 24-52-24V76zm-52 24l52 24 52-24m-52 24v52m-26-88l52 24v18" fill="none" stroke="#fff"
      stroke-width="5" stroke-linejoin="round" stroke-linecap="round" opacity=".55"/>
  </svg>`,
})

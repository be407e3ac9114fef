/* Opens the app by an invitation's link, such as "?code=default--1". The next order is then credited to its sender. */
const query = new URLSearchParams(location.search)
const [code, phone] = [query.get('code'), query.get('phone') ?? '1']
const prefix = phone === '1' ? '' : `phone${phone}.`

/** Leaves in the phone's storage what the app keeps of a share code that it has scanned. */
async function follow() {
  const { token = '' } = JSON.parse(localStorage.getItem(`${prefix}userinfo`)) ?? {}
  const body = new URLSearchParams({ share_code: code })
  const reply = await fetch('/api/share/bind', { method: 'POST', headers: { token }, body })
  const { code: status, data } = await reply.json()
  if (status !== 200) return
  localStorage.setItem(`${prefix}shareCodeNew`, JSON.stringify(data.share_code_data))
  if (!token) localStorage.setItem(`${prefix}guestShareCode`, JSON.stringify(code))
}

const openApp = () => location.replace(phone === '1' ? '/' : `/?phone=${phone}`)
if (code) void follow().finally(openApp)
else openApp()

import { Hono } from 'hono'
import { byAccount, logIn } from './people'

/** The town hall: what a builder or a tester turns and looks at. */
export const panel = new Hono().get('/sandbox/login', call => {
  const person = byAccount(call.req.query('account') ?? '')
  return person ? call.json(logIn(person, new URL(call.req.url).origin)) : call.text('Nobody has this account', 404)
})

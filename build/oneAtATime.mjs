// Runs a command while no other work tree on this machine runs one through this script: a type check takes gigabytes.
// The lock is a local port, which the system frees however its holder ends.
import { spawnSync } from 'node:child_process'
import { createServer } from 'node:net'
import { setTimeout } from 'node:timers/promises'

const port = 24_817
const tryLock = () =>
  new Promise((resolve, reject) =>
    createServer()
      .on('error', error => (error.code === 'EADDRINUSE' ? resolve(false) : reject(error)))
      .listen(port, '127.0.0.1', () => resolve(true)),
  )

if (!(await tryLock())) {
  console.log(`Waiting for another work tree's check (it holds port ${port}) …`)
  while (!(await tryLock())) await setTimeout(500)
}
const { status } = spawnSync(process.argv.slice(2).join(' '), { stdio: 'inherit', shell: true })
process.exit(status ?? 1)

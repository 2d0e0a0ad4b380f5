import { Worker } from 'node:worker_threads'

/** Asks for next to nothing again and again, from a thread of its own: the pages here would keep it waiting. */
export function startPulse(address: string) {
  const worker = new Worker(
    `const { parentPort, workerData } = require('node:worker_threads')
    let longest = 0
    parentPort.on('message', () => { parentPort.postMessage(longest); longest = 0 })
    async function ask() {
      const start = performance.now()
      await fetch(workerData).then(answer => answer.text()).catch(() => {})
      longest = Math.max(longest, performance.now() - start)
      setTimeout(ask, 10)
    }
    ask()`,
    { eval: true, workerData: `${address}/api/maintenance` },
  )
  return {
    longest: () =>
      new Promise<number>(resolve => {
        worker.once('message', resolve)
        worker.postMessage('')
      }),
    stop: () => worker.terminate(),
  }
}

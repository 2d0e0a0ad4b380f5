import { appleHandler } from '#client/core/native/shell.ts'

/** Tells a desktop's shell to stay awake while a file is on its way. Answers how to say that it has arrived. */
export function beginDesktopTransferActivity() {
  const handler = appleHandler('riridaTransferActivity')
  if (!handler) return () => {}
  const id = crypto.randomUUID()
  const post = async (action: 'begin' | 'end') => {
    await handler.postMessage({ action, id })
  }
  const begun = post('begin').catch(() => {})
  let hasEnded = false
  return () => {
    if (hasEnded) return
    hasEnded = true
    void begun.then(() => post('end')).catch(() => {})
  }
}

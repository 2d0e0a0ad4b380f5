/** One read for several readers. Each can leave; when the last has left, the read is aborted. */
export function shareRead<Answer>(read: (signal: AbortSignal) => Promise<Answer>, forget: () => void) {
  const controller = new AbortController()
  let readers = 0
  let isOver = false
  const answer = Promise.resolve()
    .then(() => {
      controller.signal.throwIfAborted()
      return read(controller.signal)
    })
    .finally(() => {
      isOver = true
      forget()
    })

  return (signal?: AbortSignal) =>
    new Promise<Answer>((resolve, reject) => {
      const leave = () => {
        reject(cancelled())
        readers--
        if (readers || isOver) return
        forget() // who comes now begins anew
        controller.abort(cancelled())
      }
      readers++
      signal?.addEventListener('abort', leave, { once: true })
      void answer.then(resolve, reject).finally(() => signal?.removeEventListener('abort', leave))
    })
}

export const cancelled = () => new DOMException('The read was cancelled', 'AbortError')

/** Lets all who ask for the same key at the same time share one read. */
export function createReadCoalescer() {
  const running = new Map<string, (signal?: AbortSignal) => Promise<unknown>>()

  return async function coalesce<Answer>(
    key: string,
    read: (signal: AbortSignal) => Promise<Answer>,
    signal?: AbortSignal,
  ): Promise<Answer> {
    if (signal?.aborted) throw cancelled()
    let join = running.get(key)
    if (!join) {
      join = shareRead(read, () => running.get(key) === join && running.delete(key))
      running.set(key, join)
    }
    return join(signal) as Promise<Answer>
  }
}

import { useRef } from 'react'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'

/**
 * A key for a request: the same as long as the request says the same. Whoever sends it again, because nobody knows whether it has
 * arrived, does nothing twice.
 */
export function useRequestKey(prefix: string) {
  const last = useRef({ body: '', key: '' })
  return (body: unknown) => {
    const text = JSON.stringify(body)
    if (last.current.body !== text) last.current = { body: text, key: newClientRequestId(prefix) }
    return last.current.key
  }
}

import type { Reading } from '#server/core/feature.ts'

interface Place {
  id: string
  /** The message under which it stands in a thread. */
  root?: string | null
}

/** Leaves out what the caller has deleted for themselves alone, with the replies to it. */
export async function withoutHidden<Each>(c: Pick<Reading, 'everywhere'>, all: Each[], placeOf: (each: Each) => Place) {
  const places = new Map(all.map(each => [each, placeOf(each)]))
  const message_id = [...new Set([...places.values()].flatMap(({ id, root }) => (root ? [id, root] : id)))]
  const hidden = message_id.length
    ? await c.everywhere.list('HiddenMessage', { query: { message_id }, limit: 10_000 })
    : []
  const gone = new Set(hidden.map(each => each.message_id))
  return all.filter(each => {
    const { id, root } = places.get(each)!
    return !gone.has(id) && !gone.has(root ?? '')
  })
}

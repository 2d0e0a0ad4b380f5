const MOST_BYTES = 200
const encoder = new TextEncoder()
const bytesOf = (text: string) => encoder.encode(text).length

/** A name that every file system takes. */
export function safeFileName(name?: string | null) {
  // oxlint-disable-next-line no-control-regex
  const safe = (name || 'download').replace(/[\\/:*?"<>|\u0000-\u001f\u007f]/g, '_').trim()
  if (/^\.*$/.test(safe)) return 'download'
  if (bytesOf(safe) <= MOST_BYTES) return safe
  const extension = /\.[a-z\d]{1,16}$/i.exec(safe)?.[0] ?? ''
  let room = MOST_BYTES - extension.length
  let kept = ''
  for (const character of safe.slice(0, safe.length - extension.length)) {
    room -= bytesOf(character)
    if (room < 0) break
    kept += character
  }
  return kept + extension
}

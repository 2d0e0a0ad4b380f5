import { toBase64 } from '#client/core/files/toBase64.ts'
import { requireShellPlugin } from '#client/core/native/shell.ts'

/** What goes to the shell at once: a large file never stands in the page's memory as one text. */
const SLICE_BYTES = 512 * 1024

interface Writing {
  signal?: AbortSignal
  onProgress?: (bytes: number, total: number) => void
}

/** Puts a file into the cache of the phone's application, piece by piece. An empty one is a file too. */
export async function writeNativeFile(path: string, content: Blob, { signal, onProgress }: Writing = {}) {
  const files = requireShellPlugin('RiridaFiles')
  for (let start = 0; start === 0 || start < content.size; start += SLICE_BYTES) {
    signal?.throwIfAborted()
    const data = await toBase64(content.slice(start, start + SLICE_BYTES))
    await (start ? files.append({ path, data }) : files.write({ path, data }))
    onProgress?.(Math.min(start + SLICE_BYTES, content.size), content.size)
  }
}

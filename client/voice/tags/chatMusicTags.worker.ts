import { type IPicture, parseBuffer } from 'music-metadata'

/** What a file of music says of itself. */
export interface MusicTags {
  title: string
  artist: string
  picture?: Blob
}

const MOST_LETTERS = 240
const pictures = ['image/jpeg', 'image/png', 'image/webp']

function readPicture({ format, data }: IPicture) {
  const type = format.toLowerCase()
  return data.length && pictures.includes(type) ? new Blob([new Uint8Array(data)], { type }) : undefined
}

/** Reads the tags at the beginning of a file. Nothing, if there are none. */
export async function readMusicTags(beginning: ArrayBuffer): Promise<MusicTags | undefined> {
  try {
    const bytes = new Uint8Array(beginning)
    // Such tags stand before sounds of more than one kind, and the reader would ask which it is.
    const isTagged = String.fromCharCode(...bytes.subarray(0, 3)) === 'ID3'
    const kind = isTagged ? { mimeType: 'audio/mpeg' } : undefined
    const { common, format } = await parseBuffer(bytes, kind, { skipPostHeaders: true })
    if (!format.tagTypes?.length) return undefined
    return {
      title: (common.title ?? '').slice(0, MOST_LETTERS),
      artist: (common.artist ?? '').slice(0, MOST_LETTERS),
      picture: common.picture?.[0] && readPicture(common.picture[0]),
    }
  } catch {
    return undefined
  }
}

if ('WorkerGlobalScope' in globalThis)
  globalThis.addEventListener('message', async ({ data }: MessageEvent<ArrayBuffer>) =>
    globalThis.postMessage(await readMusicTags(data)),
  )

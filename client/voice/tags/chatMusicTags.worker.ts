import { parseBuffer } from 'music-metadata'

/** What a file of music says of itself. */
export interface MusicTags {
  title: string
  artist: string
  picture?: Blob
}

const MOST_LETTERS = 240
const pictures = ['image/jpeg', 'image/png', 'image/webp']

/** Reads the tags at the beginning of a file. Nothing, if there are none. */
export async function readMusicTags(beginning: ArrayBuffer): Promise<MusicTags | undefined> {
  try {
    const { common, format } = await parseBuffer(new Uint8Array(beginning), undefined, { skipPostHeaders: true })
    if (!format.tagTypes?.length) return undefined
    const [cover] = common.picture ?? []
    const type = cover?.format.toLowerCase() ?? ''
    return {
      title: (common.title ?? '').slice(0, MOST_LETTERS),
      artist: (common.artist ?? '').slice(0, MOST_LETTERS),
      ...(cover?.data.length &&
        pictures.includes(type) && { picture: new Blob([new Uint8Array(cover.data)], { type }) }),
    }
  } catch {
    return undefined
  }
}

if ('WorkerGlobalScope' in globalThis)
  globalThis.addEventListener('message', async ({ data }: MessageEvent<ArrayBuffer>) =>
    globalThis.postMessage(await readMusicTags(data)),
  )

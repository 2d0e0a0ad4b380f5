import { AwsV4Signer } from 'aws4fetch'
import type { Ask } from '#server/core/outside/askOutside.ts'
import { type Part, readParts } from '#server/core/outside/readParts.ts'
import { checkAnswer, type Drive, type DriveEntry, DriveError, toName } from '#server/documents/drives/drive.ts'

/** A store names a thousand at once. Whoever names far more only wants to fill our memory. */
const MOST_IN_PAGE = 10_000

interface Keys {
  accessKeyId: string
  secretAccessKey: string
  region: string
}

/** An object store that speaks as S3 does. `address` is that of a bucket. */
export function openS3(ask: Ask, address: string, keys: Keys): Drive {
  const top = address.replace(/\/$/, '')

  async function send(url: string, method = 'GET', more: Record<string, string> = {}, signal?: AbortSignal) {
    const signed = await new AwsV4Signer({ ...keys, service: 's3', method, url }).sign()
    const headers = { ...Object.fromEntries(signed.headers), ...more }
    return checkAnswer(await ask(signed.url, { method, headers, signal }))
  }

  function addressOf(key: string) {
    const segments = key.split('/')
    // No address can hold these: it would lead elsewhere.
    if (segments.some(isStep)) throw new DriveError('DOCUMENT_SOURCE_UNAVAILABLE', { isGone: true })
    return `${top}/${segments.map(encodeKey).join('/')}`
  }

  return {
    async *list(path, signal) {
      for (let next: string | undefined = ''; next !== undefined;) {
        const asked = new URLSearchParams({ 'list-type': '2', delimiter: '/', 'encoding-type': 'url', prefix: path })
        if (next) asked.set('continuation-token', next)
        const page: Part[] = []
        const answer = await send(`${top}/?${asked.toString()}`, 'GET', {}, signal)
        for await (const part of readParts(answer.body))
          if (page.push(part) > MOST_IN_PAGE) throw new DriveError('DOCUMENT_SOURCE_TOO_LARGE')
        const say = (name: string) => page.find(part => part.name === name)?.texts.get(name)
        const decode = say('EncodingType') === 'url' ? decodeKey : String
        for (const part of page) {
          const entry = toEntry(part, path, decode)
          if (entry) yield entry
        }
        const more = say('IsTruncated') === 'true' ? say('NextContinuationToken') : undefined
        next = more && more !== next ? more : undefined
      }
    },
    async find(path, signal) {
      try {
        const { body } = await send(addressOf(path), 'HEAD', {}, signal)
        body.resume()
        const { etag = '', 'content-length': size = '0' } = body.headers
        return { path, name: nameOf(path), isFolder: false, size: Number(size), version: versionOf(etag, size) }
      } catch (error) {
        if (error instanceof DriveError && error.isGone) return undefined
        throw error
      }
    },
    read: async (path, range) => send(addressOf(path), 'GET', range ? { range } : {}),
  }
}

const isStep = (segment: string) => segment === '.' || segment === '..'
const encodeKey = (segment: string) =>
  encodeURIComponent(segment).replace(/[!'()*]/g, sign => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`)

function decodeKey(key: string) {
  try {
    return decodeURIComponent(key.replaceAll('+', ' '))
  } catch {
    return ''
  }
}

const nameOf = (key: string) => toName(key.replace(/\/$/, '').split('/').at(-1)!)
const versionOf = (etag: string, size: string) => `${etag} ${size}`.slice(0, 300)

function toEntry({ name, texts }: Part, around: string, decode: (key: string) => string): DriveEntry | undefined {
  const isFolder = name === 'CommonPrefixes'
  if (!isFolder && name !== 'Contents') return
  const path = decode(texts.get(isFolder ? 'Prefix' : 'Key') ?? '')
  const segment = path.slice(around.length).replace(/\/$/, '')
  const isHere = path.startsWith(around) && segment && !segment.includes('/') && !isStep(segment)
  if (!isHere || path.endsWith('/') !== isFolder) return
  const size = texts.get('Size') ?? '0'
  return {
    path,
    name: nameOf(path),
    isFolder,
    size: isFolder ? null : Number(size),
    version: isFolder ? '' : versionOf(texts.get('ETag') ?? '', size),
  }
}

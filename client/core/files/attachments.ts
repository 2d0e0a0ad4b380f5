/** Whatever tells of a file: a record of the server, an answer to an upload, an entry of an editor's list. */
export type FileFacts = object | null | undefined

type CamelCase<Name> = Name extends `${infer Head}_${infer Tail}` ? `${Head}${Capitalize<CamelCase<Tail>>}` : Name
export type WithTwins<Facts> = Facts & { [Name in keyof Facts as CamelCase<Name> & string]: Facts[Name] }

/** A file as all screens know it. */
export type AttachmentRecord = WithTwins<{
  file_url: string
  file_name: string
  file_type: string
  storage_provider: string
  storage_key: string
  storage_label: string
  backup_storage_provider: string
  backup_storage_key: string
  backup_storage_label: string
  media_token: string
  delete_token: string
  /** These two show the file on the page, and are the same. */
  media_url: string
  proxy_url: string
  download_url: string
  /** Outside of the product. */
  external_url: string
}> &
  Partial<WithTwins<{ duration_ms: number; duration_seconds: number }>> & {
    url: string
    name: string
    type: string
    mimeType: string
    size: number
    sizeBytes: number
    /** Of a picture, in points. */
    width?: number
    height?: number
    /** Show it as a plain file, also when it is a picture or a film. */
    send_as_file?: true
    attachment_kind?: 'voice_note'
    media_kind?: 'voice_note'
    /** Up to 128 heights from 0 to 1. */
    voice_waveform?: number[]
    form_upload_id?: string
  }

const isPresent = (value: unknown) => value !== undefined && value !== null && value !== ''
const firstOf = (...values: unknown[]) => values.find(isPresent)
const camel = (name: string) => name.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())

/** Older records and some callers know a fact by its snake-case name, others by its camel-case one. */
function withTwins<Facts extends object>(facts: Facts) {
  const twins = Object.entries(facts).map(([name, value]) => [camel(name), value])
  return { ...facts, ...Object.fromEntries(twins) } as WithTwins<Facts>
}

/** A fact under the first of these names, each also in camel case. */
const own = (source: FileFacts, ...names: string[]) =>
  firstOf(...names.flatMap(name => [name, camel(name)]).map(name => (source as Record<string, unknown> | null)?.[name]))

/** The same, and if the record itself does not have it, from its `metadata`. */
const fact = (source: FileFacts, name: string) =>
  firstOf(own(source, name), own(own(source, 'metadata') as FileFacts, name))

const text = (value: unknown) => (isPresent(value) ? String(value) : '')

/** The first of these facts that the file has, as a text. */
export const fileText = (file: FileFacts, ...names: string[]) => text(firstOf(...names.map(name => fact(file, name))))

const inline = (file: FileFacts) => firstOf(fact(file, 'media_url'), fact(file, 'proxy_url'))
const stored = (file: FileFacts) => own(file, 'file_url', 'output_url', 'url')
const download = (file: FileFacts) => fact(file, 'download_url')
const external = (file: FileFacts) => fact(file, 'external_url')

const addressOf = (file: FileFacts) => text(firstOf(inline(file), stored(file), download(file), external(file)))

/** Where the file is shown from. */
export const attachmentMediaUrl = (file: FileFacts) => addressOf(file) || '#'

export const attachmentDownloadUrl = (file: FileFacts) =>
  text(firstOf(download(file), inline(file), stored(file), external(file))) || '#'

/** The file that the person has just chosen shows before it is uploaded. */
export const attachmentPreviewUrl = (file: FileFacts) =>
  text(firstOf(own(file, 'local_preview_url'), inline(file), download(file), stored(file), external(file)))

export const attachmentFileName = (file: FileFacts) => text(own(file, 'file_name', 'name')) || 'attachment'

function secondsOf(file: FileFacts) {
  const seconds = Number(fact(file, 'duration_seconds')) || Number(fact(file, 'duration_ms')) / 1000
  return seconds > 0 && Number.isFinite(seconds) ? seconds : 0
}

export function readWaveform(heights: unknown) {
  if (!Array.isArray(heights)) return []
  const numbers = heights.slice(0, 128).map(Number).filter(Number.isFinite)
  return numbers.map(height => Math.min(1, Math.max(0, height)))
}

/** What the upload answered, or the caller knows better, wins over what is stored. */
export function normalizeAttachment(file: FileFacts, upload?: FileFacts): AttachmentRecord {
  const either = (name: string) => text(firstOf(own(upload, name), fact(file, name)))
  const address = text(own(upload, 'file_url', 'url')) || addressOf(file)
  const name = text(own(upload, 'file_name', 'name')) || attachmentFileName(file)
  const type =
    text(firstOf(own(upload, 'file_type', 'mimeType', 'type'), own(file, 'file_type', 'mime_type', 'type'))) ||
    'application/octet-stream'
  const size = Number(firstOf(own(upload, 'size', 'sizeBytes'), own(file, 'size', 'sizeBytes', 'file_size'))) || 0
  const media = text(firstOf(own(upload, 'media_url'), inline(file)))
  const seconds = secondsOf(upload) || secondsOf(file)
  const kind = firstOf(own(upload, 'attachment_kind'), fact(file, 'attachment_kind'), fact(file, 'media_kind'))
  const waveform = readWaveform(firstOf(own(upload, 'voice_waveform'), fact(file, 'voice_waveform')))
  const formUpload = either('form_upload_id')

  return {
    ...withTwins({
      file_url: address,
      file_name: name,
      file_type: type,
      storage_provider: either('storage_provider'),
      storage_key: either('storage_key'),
      storage_label: either('storage_label'),
      backup_storage_provider: either('backup_storage_provider'),
      backup_storage_key: either('backup_storage_key'),
      backup_storage_label: either('backup_storage_label'),
      media_token: either('media_token'),
      delete_token: either('delete_token'),
      media_url: media,
      proxy_url: media,
      download_url: either('download_url'),
      external_url: either('external_url'),
    }),
    url: address,
    name,
    type,
    mimeType: type,
    size,
    sizeBytes: size,
    ...(seconds && withTwins({ duration_ms: seconds * 1000, duration_seconds: seconds })),
    ...([own(upload, 'send_as_file'), fact(file, 'send_as_file')].includes(true) && { send_as_file: true }),
    ...(kind === 'voice_note' && { attachment_kind: kind, media_kind: kind }),
    ...(waveform.length > 0 && { voice_waveform: waveform }),
    ...(formUpload && { form_upload_id: formUpload }),
  }
}

/** Files lie there unless somebody has chosen another place, so nobody needs to be told. */
const ownStorage = ['local', 'platform']

const storageNames: Record<string, string | undefined> = {
  google: 'Google Drive',
  google_drive: 'Google Drive',
  onedrive: 'OneDrive',
  webdav: 'WebDAV',
  s3: 'S3',
}

/** Where the file lies, if it is not where all files lie. `provider` tells of the workspace's storage. */
export function attachmentStorageLabel(file: FileFacts, provider: FileFacts = {}) {
  const label = text(fact(file, 'storage_label')).trim()
  if (label) return label
  const id = text(firstOf(fact(file, 'storage_provider'), own(provider, 'provider', 'storage_provider'))).trim()
  if (!id) return text(own(provider, 'label', 'storage_label')).trim()
  if (ownStorage.includes(id)) return ''
  return (
    storageNames[id] ??
    id
      .split(/[_\s-]+/)
      .map(word => word.charAt(0).toUpperCase() + word.slice(1))
      .join(' ')
  )
}

import { attachmentMediaUrl, type FileFacts, fileText } from '#client/core/files/attachments.ts'
import { isFetchableFileUrl, normalizeMediaUrl, parseAddress } from '#client/core/files/fileAddresses.ts'
import { withoutLastSlashes } from '#common/core/text/withoutLastSlashes.ts'

/** The host of the clips app, if it has one of its own. */
const clipsHost: string = import.meta.env.VITE_CLIPS_ADDRESS?.trim() || ''

const DEFAULT_NAME = 'Ririda clip.webm'
const clipToken = /^([\w-]{32}|v1\.[^/]+)$/

/** The id of the clip that a file is, or an empty text. */
export const attachmentClipId = (file: FileFacts) => fileText(file, 'clip_id', 'source_clip_id').trim()

interface ClipPlace {
  attachment?: FileFacts
  attachmentIndex?: number
  clipId?: string | null
  messageId?: string | null
}

/** Leads into the clips app: to a clip, or to the film in a message. */
export function buildClipLink({ attachment, attachmentIndex = 0, clipId, messageId }: ClipPlace, host = clipsHost) {
  const clip = clipId?.trim() || attachmentClipId(attachment)
  const message = messageId?.trim()
  const url = parseAddress(host)
  if (!url || (!clip && !message)) return ''
  const link = new URL(host ? '/' : '/Clips', url)
  if (clip) link.searchParams.set('clip', clip)
  if (message) {
    link.searchParams.set('message', message)
    link.searchParams.set('attachment', String(Math.max(0, Math.floor(attachmentIndex) || 0)))
  }
  return host ? link.href : link.pathname + link.search
}

/** The address as one of ours: elsewhere the same path means something else. */
function parseClipAddress(address: unknown, host: string) {
  const url = typeof address === 'string' && address ? parseAddress(address) : null
  const isOurs = !!url && [window.location.origin, parseAddress(host)?.origin].includes(url.origin)
  return isOurs ? url : null
}

/** The token of a clip that is shared by link, or an empty text. */
export function clipShareToken(address: unknown, host = clipsHost) {
  const url = parseClipAddress(address, host)
  if (!url) return ''
  const isClipsHost = !!host && url.origin === parseAddress(host)?.origin
  const token = /^\/c\/([^/]+)\/?$/i.exec(url.pathname)?.[1] ?? (isClipsHost ? url.pathname.replaceAll('/', '') : '')
  return clipToken.test(token) ? token : ''
}

/** The address of the page that anybody sees who has the token. */
export const publicClipCopyLink = (token: string, host = clipsHost) =>
  new URL(`/c/${encodeURIComponent(token)}`, parseAddress(host)?.origin ?? window.location.origin).href

const isDriveFile = (address: string) => {
  const url = parseAddress(address)
  return url?.hostname === 'drive.google.com' || !!url?.pathname.startsWith('/api/uploads/google-drive/')
}

/** What a link to the player plays. Films of unknown hosts do not count: they would learn who reads the message. */
function playedMedia(address: unknown, host: string) {
  const url = parseClipAddress(address, host)
  const media = url?.pathname === '/ClipMediaPlayer' ? normalizeMediaUrl(url.searchParams.get('src')) : ''
  return media && !media.startsWith('blob:') && (isFetchableFileUrl(media) || isDriveFile(media)) ? media : ''
}

interface PlayedClip {
  /** An address, or a file that has one. */
  source?: string | FileFacts
  shareUrl?: string | null
  fileName?: string | null
}

/** Where a film plays on a page of its own. */
export function clipPlayerUrl({ source, shareUrl, fileName }: PlayedClip, host = clipsHost) {
  if (shareUrl && clipShareToken(shareUrl, host)) return shareUrl
  const address = normalizeMediaUrl(typeof source === 'string' ? source : attachmentMediaUrl(source))
  const media = address && parseAddress(address)
  if (!media || media.protocol === 'blob:') return ''
  if (playedMedia(media.href, host)) return media.href
  const query = new URLSearchParams({ src: media.href, ...(fileName && { name: fileName }) })
  return `${withoutLastSlashes(host)}/ClipMediaPlayer?${query}`
}

export interface ClipLink {
  /** As it stands in the text. */
  originalUrl: string
  cleanedUrl: string
  kind: 'public-share' | 'media'
  shareToken: string
  mediaUrl: string
  playerUrl: string
}

/** Texts come with their formatting, and a sentence goes on after a link. */
const cleanLink = (link: string) =>
  link.replaceAll('&amp;', '&').replace(/(?<![.,;:!?)\]}'»،؛؟])[.,;:!?)\]}'»،؛؟]+$/, '')

/** The links to clips in a text, in their order. */
export function findClipLinks(text: string | null | undefined, host = clipsHost): ClipLink[] {
  return Array.from((text ?? '').matchAll(/https?:\/\/[^\s<>"]+/gi), ([originalUrl]) => {
    const cleanedUrl = cleanLink(originalUrl)
    const shareToken = clipShareToken(cleanedUrl, host)
    const mediaUrl = playedMedia(cleanedUrl, host)
    const kind: ClipLink['kind'] = shareToken ? 'public-share' : 'media'
    return { originalUrl, cleanedUrl, kind, shareToken, mediaUrl, playerUrl: mediaUrl && cleanedUrl }
  }).filter(({ shareToken, mediaUrl }) => shareToken || mediaUrl)
}

/** A film that a text links to, as a file that plays. Null for what is no such link. */
export function clipLinkAttachment(address: string, file: FileFacts = {}, host = clipsHost) {
  const media = playedMedia(address, host)
  if (!media) return null
  const isOnDrive = isDriveFile(media)
  return {
    file_url: media,
    download_url: media,
    media_url: media,
    proxy_url: media,
    file_name: fileText(file, 'file_name', 'name') || DEFAULT_NAME,
    file_type: fileText(file, 'file_type', 'mime_type') || 'video/webm',
    mime_type: fileText(file, 'mime_type', 'file_type') || 'video/webm',
    storage_provider: isOnDrive ? 'google_drive' : fileText(file, 'storage_provider'),
    storage_label: isOnDrive ? '' : fileText(file, 'storage_label'),
    metadata: { source: 'clip-share-link', player_url: address },
  }
}

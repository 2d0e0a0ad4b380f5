import PublicClipLinkPreview from '#client/clips/shared/PublicClipLinkPreview.tsx'
import { clipLinkAttachment, findClipLinks } from '#client/core/files/clipLinks.ts'
import { AttachmentVideoPlayer } from '#client/files/shared/player/AttachmentVideoPlayer.tsx'

/** Whoever sends a list of links does not want a wall of films. */
const MOST = 2

/** The clips to which a text links, to be watched where they stand. */
export default function ClipLinks({ text }: { text: string }) {
  const links = new Map(findClipLinks(text).map(link => [link.shareToken || link.mediaUrl, link]))
  return [...links.values()].slice(0, MOST).map(({ shareToken, cleanedUrl }, at) => {
    if (shareToken) return <PublicClipLinkPreview key={shareToken} token={shareToken} url={cleanedUrl} />
    const file = clipLinkAttachment(cleanedUrl, { file_name: `Ririda clip ${at + 1}.webm` })
    return file && <AttachmentVideoPlayer key={cleanedUrl} file={file} fallback={null} />
  })
}

/** How the files begin that a browser may show or play. What begins otherwise is never one of these. */
const beginnings: [RegExp, string][] = [
  [/^\x89PNG/, 'image/png'],
  [/^\xff\xd8\xff/, 'image/jpeg'],
  [/^GIF8[79]a/, 'image/gif'],
  [/^RIFF[^]{4}WEBP/, 'image/webp'],
  [/^BM[^]{4}\0{4}/, 'image/bmp'],
  [/^[^]{4}ftypavi[fs]/, 'image/avif'],
  [/^[^]{4}ftyp(hei[cxm]|hevc|mif1|msf1)/, 'image/heic'],
  [/^[^]{4}ftypqt/, 'video/quicktime'],
  [/^[^]{4}ftypM4[AB]/, 'audio/mp4'],
  [/^[^]{4}ftyp/, 'video/mp4'],
  [/^[^]E\xdf\xa3[^]{0,60}webm/, 'video/webm'],
  [/^OggS/, 'audio/ogg'],
  [/^RIFF[^]{4}WAVE/, 'audio/wav'],
  [/^fLaC/, 'audio/flac'],
  [/^(ID3|\xff[\xfb\xf3\xf2])/, 'audio/mpeg'],
  [/^%PDF-/, 'application/pdf'],
]

/** Harmless, since no browser runs them; so these are believed of files that are no text. */
const named = /^application\/(zip|gzip|msword|rtf|x-7z-compressed|vnd\.[\w.+-]{1,80})$/

/** What a file is by its first bytes. What the sender says only chooses between harmless names for the same thing. */
export function typeOf(start: Buffer, said = ''): string {
  const text = start.toString('latin1')
  const shown = beginnings.find(([beginning]) => beginning.test(text))?.[1]
  // Sound alone comes in the same wrapping as a film.
  if (shown)
    return /^video\/(mp4|webm)$/.test(shown) && said.startsWith('audio/') ? shown.replace('video', 'audio') : shown
  if (!start.includes(0)) return /^\s*(<[?!][^>]*>\s*)*<svg[\s>]/i.test(text) ? 'image/svg+xml' : 'text/plain'
  return named.test(said) ? said : 'application/octet-stream'
}

/** Pictures, sound, films and PDF open in the browser. All else is saved, as it might be a page that acts for its reader. */
export const isShown = (type: string) =>
  type !== 'image/svg+xml' && /^(image|audio|video)\/|^application\/pdf$/.test(type)

/** Under which name a device keeps a clip: "weekly-demo.mp4". Letters of all scripts stay, or many clips would have no name. */
export function clipDownloadName(name: string, type = '') {
  const words = name
    .trim()
    .toLowerCase()
    .replace(/[^\p{L}\p{M}\p{N}._-]+/gu, '-')
  return `${words.replace(/^-+|-+$/g, '') || 'clip'}.${type.includes('mp4') ? 'mp4' : 'webm'}`
}

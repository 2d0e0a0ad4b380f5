/** Files of music are mostly called "Artist - Title.mp3". */
export function splitTrackName(fileName: string) {
  const name = fileName.replace(/\.[^.]+$/, '') || fileName
  const [, artist, title] = /^(.+?)(?<!\s)\s+[-–—]\s+(.+)$/.exec(name) ?? []
  return artist && title ? { artist, title } : { artist: '', title: name }
}

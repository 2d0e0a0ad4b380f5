const MOST_LETTERS = 100

/** What a scan is called as a file, without its ending. */
const scanFileName = (name: string) =>
  name
    .trim()
    // oxlint-disable-next-line no-control-regex -- no file can have these in its name
    .replace(/[\\/:*?"<>|\u0000-\u001F]/g, '-')
    .slice(0, MOST_LETTERS)
    .replace(/\.(pdf|jpe?g)$/i, '') || 'Scan'

export const scanPdfName = (name: string) => `${scanFileName(name)}.pdf`

/** Of the pictures of a scan, the first with `position` 1. */
export const scanPictureName = (name: string, position: number) =>
  `${scanFileName(name)}-${String(position).padStart(2, '0')}.jpg`

import type { Locator } from 'playwright-core'

export interface DroppedFile {
  name: string
  type: string
  content: Buffer | string
}

const transferOf = (place: Locator, files: DroppedFile[]) =>
  place.page().evaluateHandle(
    files => {
      const transfer = new DataTransfer()
      for (const { name, type, base64 } of files) {
        const bytes = Uint8Array.from(atob(base64), letter => letter.charCodeAt(0))
        transfer.items.add(new File([bytes], name, { type }))
      }
      return transfer
    },
    files.map(({ name, type, content }) => ({ name, type, base64: Buffer.from(content).toString('base64') })),
  )

/** As if somebody had copied these files, and pasted them here. */
export async function pasteFiles(place: Locator, files: DroppedFile[]) {
  const clipboardData = await transferOf(place, files)
  await place.evaluate((element, clipboardData) => {
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  }, clipboardData)
}

/** As if somebody dragged these files here from their desktop. */
export async function dropFiles(place: Locator, files: DroppedFile[]) {
  const dataTransfer = await transferOf(place, files)
  for (const event of ['dragenter', 'dragover', 'drop']) await place.dispatchEvent(event, { dataTransfer })
}

/** Drags what lies at this path from the desktop, as only the browser itself can: a folder stays one. */
export async function dropPath(place: Locator, path: string) {
  const { x, y, width, height } = (await place.boundingBox())!
  const session = await place.page().context().newCDPSession(place.page())
  const data = { items: [], files: [path], dragOperationsMask: 1 }
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await session.send('Input.dispatchDragEvent', { type, x: x + width / 2, y: y + height / 2, data })
}

/** A photograph of the night, in which each grain counts: nobody can make it small without losing some. */
export async function makeNoise(width: number, height: number) {
  const { default: sharp } = await import('sharp')
  const noise = { type: 'gaussian', mean: 90, sigma: 40 } as const
  return sharp({ create: { width, height, channels: 3, background: '#000', noise } })
    .jpeg({ quality: 95 })
    .toBuffer()
}

/** A photograph of a meadow, as far as a computer knows. */
export async function makePicture(width = 900, height = 600) {
  const { default: sharp } = await import('sharp')
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <rect width="100%" height="60%" fill="#9cd0f5"/><rect y="60%" width="100%" height="40%" fill="#6aa84f"/>
    <circle cx="80%" cy="20%" r="8%" fill="#ffd966"/></svg>`
  sharp.unblock({ operation: ['VipsForeignLoadSvg'] }) // the server in this process lets nobody else draw
  return sharp(Buffer.from(drawing)).jpeg().toBuffer()
}

/** A document with these words on each of its pages. */
export function makePdf(text: string, pages = 1) {
  const words = `BT /F1 24 Tf 40 100 Td (${text}) Tj ET`
  const numbers = Array.from({ length: pages }, (_, at) => at + 5)
  const box = '/MediaBox [0 0 400 200] /Contents 3 0 R /Resources <</Font <</F1 4 0 R>>>>'
  return `%PDF-1.4
1 0 obj <</Type /Catalog /Pages 2 0 R>> endobj
2 0 obj <</Type /Pages /Kids [${numbers.map(number => `${number} 0 R`).join(' ')}] /Count ${pages}>> endobj
3 0 obj <</Length ${words.length}>> stream
${words}
endstream endobj
4 0 obj <</Type /Font /Subtype /Type1 /BaseFont /Helvetica>> endobj
${numbers.map(number => `${number} 0 obj <</Type /Page /Parent 2 0 R ${box}>> endobj`).join('\n')}
trailer <</Root 1 0 R>>`
}

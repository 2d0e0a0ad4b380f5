import type { Page } from 'playwright-core'

/** Two seconds of a dot that moves, as a file for the page to upload. */
export async function makeFilm(page: Page, name: string) {
  const bytes = await page.evaluate(async () => {
    const canvas = document.createElement('canvas')
    const pen = canvas.getContext('2d')!
    const drawing = setInterval(() => pen.fillRect(Math.random() * 300, Math.random() * 150, 9, 9), 50)
    const recorder = new MediaRecorder(canvas.captureStream(10), { mimeType: 'video/webm;codecs=vp8' })
    const film = new Promise<Blob>(resolve => (recorder.ondataavailable = ({ data }) => resolve(data)))
    recorder.start()
    await new Promise(resolve => setTimeout(resolve, 2000))
    recorder.stop()
    clearInterval(drawing)
    return [...new Uint8Array(await (await film).arrayBuffer())]
  })
  return { name, mimeType: 'video/webm', buffer: Buffer.from(bytes) }
}

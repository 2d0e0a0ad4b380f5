import { resolve } from 'node:path'
import { Readable } from 'node:stream'
import type { Changing } from '#server/core/feature.ts'
import { storeFile } from '#server/core/files/files.ts'
import { receiveFile } from '#server/core/files/receiveFile.ts'
import { allowanceOf, requireAllowance, requireSpace } from '#server/core/files/room.ts'
import { fewForEach } from '#server/core/jobs/fewAtOnce.ts'
import { printPdf } from '#server/core/outside/browser.ts'
import type { Settings } from '#server/core/settings.ts'

/** Whoever wants a hundred at once keeps nobody else's waiting. */
const inTurn = fewForEach(1)

interface Paper {
  html: string
  /** What the file is called, without ".pdf". */
  name: string
}

/** Prints a page into a file that the caller can save: see `printPdf`. Only a function `inSteps` does it. */
export const storePdf = (settings: Settings, c: Changing, make: () => Promise<Paper>) =>
  inTurn(c.caller.account, async () => {
    const { account } = c.caller
    const folder = resolve(settings.DATA_DIR, 'files')
    await Promise.all([requireSpace(folder, 0), requireAllowance(c.queries, allowanceOf(settings), account)])
    const { html, name } = await make()
    const sent = Readable.from([await printPdf(settings, html, account)])
    const file = await receiveFile(folder, sent, 'application/pdf', settings.MAX_FILE_MB)
    const file_name = `${name}.pdf`
    await c.change(({ queries }) => storeFile(queries, { ...file, account, name: file_name, isOpen: false }))
    return { file_url: `/api/uploads/platform/${file.key}`, file_name }
  })

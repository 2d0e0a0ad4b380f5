import type { AskedFile, FilePreview } from '#client/crm/imports/previewFile.ts'
import type { ReadFile } from '#client/crm/imports/readFile.worker.ts'
import { SourceError } from '#common/crm/imports/sourceIssues.ts'

/** Reads a chosen file beside the page, which goes on answering. What is wrong with it, a `SourceError` says. */
export async function readFile(asked: AskedFile): Promise<FilePreview> {
  const worker = new Worker(new URL('./readFile.worker.ts', import.meta.url), { type: 'module' })
  try {
    const answer = await new Promise<ReadFile>((resolve, reject) => {
      worker.addEventListener('message', ({ data }: MessageEvent<ReadFile>) => resolve(data))
      worker.addEventListener('error', () => reject(new SourceError('damaged')))
      worker.postMessage(asked)
    })
    if ('issue' in answer) throw new SourceError(answer.issue, answer.about)
    return answer.preview
  } finally {
    worker.terminate()
  }
}

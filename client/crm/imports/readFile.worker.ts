import { type AskedFile, type FilePreview, previewFile } from '#client/crm/imports/previewFile.ts'
import { SourceError, type SourceIssue } from '#common/crm/imports/sourceIssues.ts'

export type ReadFile = { preview: FilePreview } | { issue: SourceIssue; about: string | number }

globalThis.addEventListener('message', async ({ data }: MessageEvent<AskedFile>) => {
  const answer = (answer: ReadFile) => globalThis.postMessage(answer)
  try {
    answer({ preview: await previewFile(data) })
  } catch (error) {
    answer(error instanceof SourceError ? { issue: error.issue, about: error.about } : { issue: 'damaged', about: '' })
  }
})

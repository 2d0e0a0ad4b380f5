/*
 * Uploads the files of a scan, then creates a private document that links to them and holds the
 * recognised text. If that fails, the uploads are deleted again, unless the document may exist
 * after all.
 */
import { attachmentMediaUrl } from '#client/core/files/attachments.ts'
import { integrations } from '#client/core/files/uploads.ts'
import { isUnclear } from '#client/core/http/requestErrors.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { createDoc } from '#client/documents/docs/data.ts'
import { deleteStoredAttachment, toStoredFile } from '#client/files/shared/storedFiles.ts'

const createDocOnce = asRequest('DOC', createDoc, ({ title }) => ({ subject: 'scan', name: title }))

/** A document with links to the files, and with the text that was read in them. */
function writeBody(files: readonly { name: string; address: string }[], text: string) {
  // Built from elements and `textContent`, so a `<` in a file name or in the text becomes `&lt;`
  // and not markup.
  const body = document.createElement('div')
  for (const { name, address } of files) {
    const link = document.createElement('a')
    Object.assign(link, { href: address, target: '_blank', rel: 'noopener noreferrer', textContent: name })
    const paragraph = document.createElement('p')
    paragraph.append(link)
    body.append(paragraph)
  }
  if (text) {
    const block = document.createElement('pre')
    // The browser picks the direction from the text itself, which can be Persian or English.
    Object.assign(block, { dir: 'auto', textContent: text })
    body.append(block)
  }
  return body.innerHTML
}

/** Makes a document of a scan that only its maker can open. */
export async function saveScanAsDoc(files: readonly File[], workspaceId: string, title: string, text = '') {
  // Filled after each upload and declared outside the `try`, so the `catch` knows what to delete
  // when a later file fails.
  const stored: (ReturnType<typeof toStoredFile> & { name: string })[] = []
  try {
    for (const file of files) {
      const answer = await integrations.Core.UploadFile({
        file,
        purpose: 'doc_attachment',
        media_disposition: 'original',
        workspace_id: workspaceId,
      })
      stored.push({ ...toStoredFile({ ...answer, id: crypto.randomUUID() }), name: file.name })
    }
    const links = stored.map(({ name, ...file }) => ({ name, address: attachmentMediaUrl(file) }))
    // Comes before the document is created, so none is made with a link that leads nowhere.
    if (!links.every(({ address }) => /^(https?:\/\/|\/)/i.test(address))) throw new Error('MISSING_FILE_LINK')
    const { doc } = await createDocOnce({
      workspace_id: workspaceId,
      scope_type: 'WORKSPACE',
      scope_id: workspaceId,
      title: title.trim() || 'Scanned document',
      is_private: true,
      body_rich: writeBody(links, text),
    })
    return doc
  } catch (error) {
    // The document may be there all the same, and needs them.
    if (!isUnclear(error)) await Promise.allSettled(stored.map(file => deleteStoredAttachment(file)))
    // `allSettled` does not reject when a deletion fails, so the caller gets the error that
    // started it.
    throw error
  }
}

import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react'
import { entities } from '#client/core/data/entities.ts'
import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'
import { fetchFileBlob } from '#client/core/files/downloads.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { DraftKeeper } from '#client/email/compose/draftKeeper.ts'
import { newContentId } from '#client/email/compose/newContentId.ts'
import { putInOrder } from '#client/email/compose/putInOrder.ts'
import { loadMailAttachment, loadSentAttachment } from '#client/email/read/data.ts'
import { textToMailHtml } from '#client/email/shared/sanitizeMailHtml.ts'
import type { StoredFile } from '#client/files/shared/storedFiles.ts'
import { waitForRecord } from '#client/files/shared/uploadFiles.tsx'
import { useUploads } from '#client/files/shared/useUploads.ts'
import { isSame } from '#common/core/isSame.ts'
import { type EmailAttachment, MOST_ATTACHMENTS } from '#common/email/compose/content.ts'
import type { MailAttachment } from '#common/email/read/parsedMail.ts'

/** What went out with the email in whose place this one goes may have come with a mail that its writer alone can read. */
async function loadReceived(
  source: NonNullable<EmailAttachment['source']>,
  replaced: string | null | undefined,
  signal: AbortSignal,
) {
  const sent = replaced ? (await entities.OutgoingEmail.get(replaced)).attachments : []
  const index = sent.findIndex(each => isSame(each.source, source))
  return index < 0 ? loadMailAttachment(source, signal) : loadSentAttachment(replaced!, index, signal)
}

/** The ids of the files in the order in which somebody has chosen them: small ones arrive before large ones. */
const chosen = new WeakMap<DraftKeeper, readonly string[]>()

/** The files of a mail that somebody writes. They go on uploading when it is closed, and are in the draft once they have arrived. */
export function useEmailFiles(keeper: DraftKeeper) {
  const { content } = useSyncExternalStore(keeper.subscribe, keeper.getSnapshot)
  const { attachments, in_place_of: replaced } = content
  const editor = `email-${keeper.id}`
  const [insertion, setInsertion] = useState<{ id: string; html: string }>()
  const isOpen = useRef(true)
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])

  /** A file that came with a received mail lies there, and has no address of its own. */
  function attach(added: StoredFile & Pick<EmailAttachment, 'source'>, content_id?: string) {
    const { id, file_url, file_name, file_type, size, source } = added
    const { attachments } = keeper.getSnapshot().content
    const file = {
      id,
      file_url,
      file_name,
      file_type,
      size,
      ...(source && { source }),
      ...(content_id && { content_id }),
    }
    const waiting = getAttachmentStore(editor).getSnapshot()
    const order = [...new Set([...(chosen.get(keeper) ?? []), ...waiting.map(({ id }) => id)])]
    chosen.set(keeper, order)
    keeper.change({ attachments: putInOrder(attachments, file, order) })
  }
  const attached = attachments.filter(file => !file.content_id)
  const uploads = useUploads(editor, {
    purpose: 'email_attachment',
    workspaceId: getActiveWorkspaceId(),
    most: MOST_ATTACHMENTS,
    taken: attached.length,
    onUploaded: async file => attach(file),
  })

  /** Puts a picture where the caret is, or at the end if the mail is closed by then. */
  async function insert(file: StoredFile) {
    const id = newContentId()
    attach(file, id)
    const html = `<img src="cid:${id}" alt="">`
    if (isOpen.current) return setInsertion({ id, html })
    keeper.change({ html: `${keeper.getSnapshot().content.html ?? ''}<p>${html}</p>` })
  }

  const insertText = (text: string) => setInsertion({ id: crypto.randomUUID(), html: textToMailHtml(text) })

  const shown = useMemo(() => attachments.filter(file => file.content_id), [attachments])
  const inline = useMemo(
    () => ({
      identity: keeper.id,
      ready: true,
      attachments: shown.map((file, index): MailAttachment => ({
        index,
        filename: file.file_name,
        contentType: file.file_type,
        size: file.size,
        blocked: false,
        inlineContentId: file.content_id,
      })),
      load: async ({ index }: MailAttachment, signal: AbortSignal) => {
        const { file_url, source } = shown[index]!
        return source ? loadReceived(source, replaced, signal) : fetchFileBlob(file_url!, { signal })
      },
    }),
    [keeper, shown, replaced],
  )

  return {
    uploads,
    insertion,
    /** Puts words where the caret is. */
    insertText,
    inline,
    /** Those that stand below the message. */
    attached,
    /** Pictures stand among the words, and all else below them. */
    takeIntoText: (files: File[]) => {
      const isPicture = ({ type }: File) => /^image\/(png|jpeg|gif|webp)$/.test(type)
      const pictures = files.filter(isPicture)
      const others = files.filter(file => !isPicture(file))
      if (pictures.length) void uploads.add(pictures, { onUploaded: insert })
      if (others.length) void uploads.add(others)
    },
    remove: (id: string) => {
      const isAttached = attachments.some(file => file.id === id)
      if (isAttached) keeper.change({ attachments: attachments.filter(file => file.id !== id) })
      else uploads.remove(id)
    },
    /** Ends once those on their way are there. */
    arrive: () => waitForRecord(editor),
  }
}

/*
 * Shows one attachment of a mail in the media viewer and lets people move on to the others. Each
 * change of attachment starts a fetch whose blob must pass verification before it gets an object
 * URL. One abort controller per attachment ties it together: closing or moving on cancels the
 * fetch and releases the URL.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useText } from '#client/email/read/copy.ts'
import { type VerifiedMailFile, verifyMailPreviewBlob } from '#client/email/read/verifyMailPreviewBlob.ts'
import MediaViewerModal from '#client/files/shared/MediaViewerModal.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { previewableMailAttachment } from '#common/email/read/mailFiles.ts'
import type { MailAttachment } from '#common/email/read/parsedMail.ts'

export interface EmailAttachmentPreviewProps {
  /** All of the mail, through which people can go from here. */
  attachments: readonly MailAttachment[]
  attachment: MailAttachment
  load: (attachment: MailAttachment, signal: AbortSignal) => Promise<Blob>
  onShow: (attachment: MailAttachment) => void
  onDownload: (attachment: MailAttachment) => unknown
  onClose: () => void
  onFailure?: (error: unknown) => void
}

/** A file of a mail over the page, once it is fetched and found to be what it says. */
export default function EmailAttachmentPreview({
  attachments,
  attachment,
  load,
  onShow,
  onDownload,
  onClose,
  onFailure,
}: EmailAttachmentPreviewProps) {
  const t = useText()
  const [shown, setShown] = useState<{ of: MailAttachment; address?: string; problem?: unknown }>()
  // The state remembers which attachment it belongs to. After a move from A to B, the first render
  // finds A in it and shows the spinner, not A's file or error.
  const { address, problem } = shown?.of === attachment ? shown : {}

  const fetchFile = useEffectEvent(async (signal: AbortSignal) =>
    verifyMailPreviewBlob(attachment, await load({ ...attachment }, signal)),
  )
  const tell = useEffectEvent((error: unknown) => onFailure?.(error))
  useEffect(() => {
    const controller = new AbortController()
    const { signal } = controller
    const show = ({ blob }: VerifiedMailFile) => {
      // A blob that arrives after the abort must not get a URL: the abort event has already fired,
      // so the listener below would never revoke it.
      if (signal.aborted) return
      const made = URL.createObjectURL(blob)
      signal.addEventListener('abort', () => URL.revokeObjectURL(made))
      setShown({ of: attachment, address: made })
    }
    fetchFile(signal).then(show, (error: unknown) => {
      // A failure after closing or moving on concerns nobody any more, so it is neither shown nor
      // reported.
      if (signal.aborted) return
      setShown({ of: attachment, problem: error })
      tell(error)
    })
    return () => controller.abort()
  }, [attachment])

  // Only the attachment on show has an address; the others are listed so that people can go to
  // them. The filter has already called previewableMailAttachment, hence the assertion on its
  // result.
  const files = attachments.filter(previewableMailAttachment).map(each => ({
    each,
    file_name: each.filename,
    file_type: previewableMailAttachment(each)!.type,
    size: each.size,
    file_url: each === attachment ? address : undefined,
  }))
  return (
    <MediaViewerModal
      files={files}
      file={files.find(({ each }) => each === attachment) ?? files[0]!}
      onShow={file => onShow((file as (typeof files)[number]).each)}
      onClose={onClose}
      onSave={() => onDownload(attachment)}
      description={t('Attachment preview')}
      instead={problem ? <ErrorNotice error={problem} /> : !address && <Spinner label={t('Preparing preview…')} />}
    />
  )
}

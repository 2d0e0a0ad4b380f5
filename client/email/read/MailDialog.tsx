import './mailDialog.css'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/email/read/copy.ts'
import NativeEmailSourceReader from '#client/email/read/NativeEmailSourceReader.tsx'
import { EmailPageContext } from '#client/email/shared/emailPage.tsx'
import { openCompose } from '#client/email/shared/openCompose.ts'
import type { ShownMail } from '#client/email/shared/openMail.ts'
import { useMaySendEmail } from '#client/email/shared/useMaySendEmail.ts'
import { Dialog, DialogContent, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { useCloseOnLeaving } from '#client/ui/kit/useCloseOnLeaving.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'

const OutgoingReader = lazyPage(() => import('#client/email/outgoing/OutgoingReader.tsx'), 'OutgoingReader')

/** A mail, over any page. */
export default function MailDialog({ record_id, onClose, ...first }: ShownMail & { onClose: () => void }) {
  const t = useText()
  const canReply = useMaySendEmail()
  const navigate = useNavigate()
  const [shown, setShown] = useState<Omit<ShownMail, 'record_id'>>(first)
  const [pane, setPane] = useState<HTMLElement | null>(null)
  const { mailboxId, messageId, outgoingId } = shown
  useCloseOnLeaving(onClose) // such as to the ticket of a mail
  function go(section: string, mailboxId: string) {
    onClose()
    void navigate(createPageUrl('WorkspaceEmail', { connection: mailboxId, section }))
  }
  const write = (asked: Parameters<typeof openCompose>[0]) => {
    onClose()
    openCompose({ mailboxId, ...asked })
  }
  const page = {
    mailboxId,
    openMailbox: (id: string) => go('', id),
    section: '',
    openSection: (section: string) => go(section, mailboxId),
    opened: messageId ? { mailboxId, messageId } : null,
    open: setShown,
    close: onClose,
    openNext: onClose,
    pane,
  }
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent hideCloseButton className="mail-dialog" aria-describedby={undefined}>
        <DialogTitle className="sr-only">{t('Email')}</DialogTitle>
        <EmailPageContext value={page}>
          {messageId && (
            <NativeEmailSourceReader
              messageId={messageId}
              onClose={onClose}
              onDenied={onClose}
              onOpenMessage={({ messageId }) => setShown({ mailboxId, messageId })}
              canReply={canReply}
              onReply={reply => write({ reply, record_id })}
              onForward={forward => write({ forward })}
            />
          )}
          {outgoingId && (
            <LateContent name={outgoingId}>
              <OutgoingReader id={outgoingId} onRead={setShown} onClose={onClose} />
            </LateContent>
          )}
          <div ref={setPane} className="mail-dialog-pane" />
        </EmailPageContext>
      </DialogContent>
    </Dialog>
  )
}

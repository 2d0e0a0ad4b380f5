import { Link } from 'react-router'
import { useText } from '#client/email/mailbox/copy.ts'
import { MailDrawing } from '#client/email/mailbox/MailDrawing.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { emailAccessHref } from '#client/ui/text/inAppLinks.ts'

interface EmailWelcomeProps {
  workspaceId: string
  canConfigure: boolean
  canManageAccess: boolean
  onConnect: () => void
}

/** Where nobody has let the person into a mailbox, and they have none yet. */
export function EmailWelcome({ workspaceId, canConfigure, canManageAccess, onConnect }: EmailWelcomeProps) {
  const t = useText()
  if (!canConfigure)
    return (
      <section className="mail-welcome">
        <MailDrawing />
        <h1>{t('You need access to a mailbox')}</h1>
        <p>{t('Ask your workspace administrator to give you access to a personal or shared mailbox.')}</p>
        {canManageAccess && (
          <Button asChild>
            <Link to={emailAccessHref(workspaceId)}>{t('Manage access')}</Link>
          </Button>
        )}
      </section>
    )
  return (
    <section className="mail-welcome">
      <MailDrawing />
      <h1>{t('Your email, alongside your work')}</h1>
      <p>{t('Connect a mailbox to bring messages, customers and follow-ups together.')}</p>
      <Button onClick={onConnect}>{t('Connect email')}</Button>
      <small>{t('Use your Google, Microsoft or SMTP / IMAP account.')}</small>
      <ol>
        <li>
          <b>{t('Connect account')}</b>
        </li>
        <li>{t('Check access and receiving')}</li>
        <li>{t('Start using email')}</li>
      </ol>
    </section>
  )
}

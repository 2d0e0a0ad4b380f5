import '#client/email/setup/setup.css'
import { useText } from '#client/email/domains/copy.ts'
import EmailHosting from '#client/email/domains/EmailHosting.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'

/** The same as in the settings of the workspace, which only its owner opens. */
export default function EmailHostingPage() {
  const t = useText()
  return (
    <div className="mailbox-setup">
      <AppPageHeader eyebrow={t('Email')} title={t('Email Hosting')} />
      <EmailHosting />
    </div>
  )
}

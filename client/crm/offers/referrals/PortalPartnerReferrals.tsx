import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/offers/referrals/copy.ts'
import { proposeReferral, readPortalReferrals } from '#client/crm/offers/referrals/data.ts'
import type { PortalSectionProps } from '#client/crm/portal/shared/PortalSection.ts'
import { usePortalAnswer } from '#client/crm/portal/shared/usePortalAnswer.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/** Whom a customer has told of, and what has become of that. */
export default function PortalPartnerReferrals({ place }: PortalSectionProps) {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error, reload } = usePortalAnswer(() => readPortalReferrals({ ...place, __fresh: true }))
  const [isOpen, setIsOpen] = useState(false)
  if (!answer) return error ? <ErrorNotice error={error} onRetry={reload} /> : null
  const { enabled, items } = answer
  if (!enabled && !items.length) return null
  return (
    <section aria-label={t('Partner referrals')} className="grid gap-sm px-md">
      <header className="flex items-center justify-between gap-sm">
        <h2 className="type-h3">{t('Partner referrals')}</h2>
        {enabled && (
          <Button variant="outline" size="sm" onClick={() => setIsOpen(true)}>
            {t('Add')}
          </Button>
        )}
      </header>
      {!items.length && <p className="text-muted">{t('No referral proposals yet.')}</p>}
      <ul className="grid gap-xs">
        {items.map(({ id, label, status }) => (
          <li key={id} className="flex justify-between gap-md">
            <bdi>{label}</bdi>
            <span className="text-muted">{recordStatusLabel(status, language)}</span>
          </li>
        ))}
      </ul>
      <p className="type-caption text-muted">
        {t('Only your own proposals are shown. Customer identity and consent are reviewed by staff.')}
      </p>
      {isOpen && <ReferralDialog place={place} onClose={() => setIsOpen(false)} />}
    </section>
  )
}

function ReferralDialog({ place, onClose }: { place: PortalPlace; onClose: () => void }) {
  const t = useText()
  const request = useRequest('PORTAL_PARTNER_REFERRAL', place.principal_id, undefined, place.workspace_id)
  const [name, setName] = useState('')
  const [contact, setContact] = useState('')
  const [isReviewed, setIsReviewed] = useReview(name, contact)
  return (
    <FormDialog
      title={t('Partner referrals')}
      saveLabel={t('Submit reviewed referral')}
      canSave={isReviewed && !!name.trim() && !!contact.trim()}
      save={() => request.send(proposeReferral, { ...place, name, contact, permission: true as const }, name)}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Prospect name')}>
        <Input dir="auto" maxLength={160} value={name} onChange={event => setName(event.target.value)} />
      </FormField>
      <FormField label={t('Contact supplied by prospect')}>
        <Input dir="ltr" maxLength={320} value={contact} onChange={event => setContact(event.target.value)} />
      </FormField>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I have permission to refer this prospect. This is not marketing consent.')}
      </Checkbox>
    </FormDialog>
  )
}

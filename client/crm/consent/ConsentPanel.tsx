import '#client/crm/consent/consent.css'
import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/crm/consent/copy.ts'
import { openConsentEditor, openResubscription } from '#client/crm/consent/data.ts'
import { useConsents } from '#client/crm/consent/useConsents.ts'
import { useConsentWords } from '#client/crm/consent/useConsentWords.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import {
  CONSENT_PURPOSES,
  canGetMessages,
  type ConsentCase,
  consentStatus,
  lastStop,
} from '#common/crm/consent/consentStatus.ts'
import type { CustomerContactPoint } from '#common/crm/customers/records.ts'

/** So many numbers and addresses stand there at once. */
const SHOWN = 50
const tones = { OPTED_IN: 'success', OPTED_OUT: 'danger', UNKNOWN: 'neutral' } as const

/** The addresses with which they have joined their own page, as far as these stand in none of the profiles. */
function useJoinedAddresses({ profiles, canEdit }: CustomerSectionProps) {
  const t = useText()
  const joined = { customer_id: profiles.map(({ id }) => id), revoked_at: null }
  const { records } = useRecords('PortalPrincipal', canEdit ? { query: joined, sort: 'label' } : null)
  const known = new Set(profiles.flatMap(({ contact_keys }) => contact_keys ?? []))
  return records.flatMap(({ customer_id, email }) => {
    const profile = profiles.find(({ id }) => id === customer_id)
    if (!profile || !email || known.has(email)) return []
    known.add(email)
    const contact = { kind: 'EMAIL', value: email, normalized_value: email, label: t('Own page') } as const
    return { profile, contact }
  })
}

/** Which messages a customer permits, at each of their numbers and addresses. */
export default function ConsentPanel(props: CustomerSectionProps) {
  const { profiles } = props
  const t = useText()
  const words = useConsentWords()
  const [phoneChannel, setPhoneChannel] = useState<'SMS' | 'VOICE'>('SMS')
  const [chosen, setPage] = useState(0)
  const joined = useJoinedAddresses(props)
  const contacts: { profile: RecordOf<'CrmCustomer'>; contact: CustomerContactPoint }[] = [
    ...profiles.flatMap(profile =>
      (profile.contact_points ?? []).flatMap(contact => (canGetMessages(contact) ? { profile, contact } : [])),
    ),
    ...joined,
  ]
  const lastPage = Math.max(0, Math.ceil(contacts.length / SHOWN) - 1)
  const page = Math.min(chosen, lastPage)
  const shown = contacts.slice(page * SHOWN, (page + 1) * SHOWN)
  const contact_key = [...new Set(shown.map(({ contact }) => contact.normalized_value))]
  const { consents, isUnread, error, reload } = useConsents(contact_key)
  if (!shown.length) return null
  return (
    <RecordBlock
      title={t('Messaging consent')}
      isWaiting={isUnread && !error}
      actions={
        shown.some(({ contact }) => contact.kind === 'PHONE') && (
          <SegmentedControl
            size="sm"
            ariaLabel={t('Phone number channel')}
            value={phoneChannel}
            onValueChange={setPhoneChannel}
            options={(['SMS', 'VOICE'] as const).map(value => ({ value, label: words.channels[value] }))}
          />
        )
      }
    >
      {isUnread ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <ul className="consent-contacts">
          {shown.map(({ profile, contact }) => (
            <ContactConsent
              key={`${profile.id} ${contact.kind} ${contact.normalized_value}`}
              profile={profile}
              contact={contact}
              channel={contact.kind === 'EMAIL' ? 'EMAIL' : phoneChannel}
              consents={consents}
              source={profiles.length > 1 ? profile.name : undefined}
            />
          ))}
        </ul>
      )}
      {lastPage > 0 && (
        <div className="flex justify-between">
          <Button size="sm" variant="ghost" disabled={!page} onClick={() => setPage(page - 1)}>
            {t('Previous')}
          </Button>
          <Button size="sm" variant="ghost" disabled={page === lastPage} onClick={() => setPage(page + 1)}>
            {t('Next')}
          </Button>
        </div>
      )}
    </RecordBlock>
  )
}

interface ContactConsentProps {
  profile: RecordOf<'CrmCustomer'>
  contact: CustomerContactPoint
  channel: ConsentCase['channel']
  consents: RecordOf<'CrmConsent'>[]
  /** The profile in which it stands, where there are several. */
  source?: string
}

/** One number or address: what is permitted there for each purpose. */
function ContactConsent({ profile, contact, channel, consents, source }: ContactConsentProps) {
  const t = useText()
  const words = useConsentWords()
  const { user } = useAuth()
  const { isAdminLike } = useWorkspaceAccess()
  const mayApprove = !!useCrmGate().access?.capabilities.configure
  const mayRecord = (isAdminLike || profile.owner_email === user?.email) && !profile.archived_at
  const of = (action: string, purpose: string) => `${action}: ${contact.value}, ${purpose}`
  return (
    <li>
      <div className="flex flex-wrap items-baseline gap-x-sm">
        <bdi dir="ltr">{contact.value}</bdi>
        <span className="text-muted">{words.channels[channel]}</span>
        {(source || contact.label) && (
          <span className="text-muted">
            {source && <bdi>{source}</bdi>}
            {source && contact.label && ' · '}
            {contact.label && <bdi>{contact.label}</bdi>}
          </span>
        )}
      </div>
      <ul className="consent-lines" aria-label={contact.value}>
        {CONSENT_PURPOSES.map(purpose => {
          const asked = { customer_id: profile.id, contact_key: contact.normalized_value, channel, purpose }
          const status = consentStatus(consents, asked)
          const hasStopped = purpose !== 'ALL' && !!lastStop(consents, asked)
          return (
            <li key={purpose}>
              <span>{words.purposes[purpose]}</span>
              <span>
                <RiridaBadge tone={tones[status]}>{words.statuses[status]}</RiridaBadge>
              </span>
              {hasStopped && mayApprove && (
                <Button
                  size="sm"
                  variant="ghost"
                  aria-label={of(t('Review re-subscription'), words.purposes[purpose])}
                  onClick={() => openResubscription({ asked })}
                >
                  {t('Review re-subscription')}
                </Button>
              )}
              {mayRecord && (
                <Button
                  size="sm"
                  variant="ghost"
                  aria-label={of(t('Record'), words.purposes[purpose])}
                  onClick={() => openConsentEditor({ asked })}
                >
                  {t('Record')}
                </Button>
              )}
            </li>
          )
        })}
      </ul>
    </li>
  )
}

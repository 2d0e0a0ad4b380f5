import { useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/compose/copy.ts'
import { RecipientChip } from '#client/email/compose/RecipientChip.tsx'
import { listRecordRecipients } from '#client/email/shared/compose/data.ts'
import { recipientRoleLabel } from '#client/email/shared/compose/recipientRoleLabel.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { RiridaUserPlus } from '#client/ui/icons/RiridaUserPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import {
  type ComposeContent,
  type EmailAbout,
  type EmailRecipient,
  mayGetEmail,
  type RecipientRole,
  recipientRoles,
  type RecordRecipient,
  refusesEmail,
} from '#common/email/compose/content.ts'
import { sameAddress } from '#common/email/compose/parseRecipients.ts'

interface RecordRecipientsProps {
  content: ComposeContent
  about: EmailAbout
  onChange: (content: Partial<ComposeContent>) => void
}

const follows = ['CrmRecord', 'CrmCustomer', 'CrmParticipant', 'CrmConsent', 'CrmRelationship']

/** To whom a mail about a deal or ticket goes: the customer and those who take part in it, as they are known. */
export function RecordRecipients({ content, about, onChange }: RecordRecipientsProps) {
  const t = useText()
  const { recipients, reply } = content
  const { record_id, purpose } = about
  const sourceId = reply?.sourceId
  const { record } = useRecord('CrmRecord', record_id)
  const { answer, error, reload } = useAnswer(
    () => listRecordRecipients({ record_id, sourceId, __fresh: true }),
    ({ entity }) => follows.includes(entity),
    `${record_id} ${sourceId}`,
  )
  const [opened, setOpened] = useState<readonly RecipientRole[]>(['TO'])
  const { language } = useLanguage()
  const isShown = (role: RecipientRole) => opened.includes(role) || recipients.some(person => person.role === role)
  const isReached = recipients.length > 0 || !answer || answer.some(person => mayGetEmail(person, purpose))
  const purposes = { SERVICE: t('Service replies'), MARKETING: t('Marketing') }

  return (
    <div className="mail-recipients">
      <div className="mail-to">
        <span>{t('About')}</span>
        <bdi className="mail-about">{record?.title}</bdi>
        {!reply && (
          <ChoiceMenu
            value={purpose}
            options={(['SERVICE', 'MARKETING'] as const).map(value => ({ value, look: purposes[value] }))}
            onChange={value => onChange({ about: { ...about, purpose: value as EmailAbout['purpose'] } })}
          >
            <Button type="button" variant="ghost" size="sm" aria-label={`${t('Purpose')}: ${purposes[purpose]}`}>
              {purposes[purpose]}
              <ChevronDownGlyph />
            </Button>
          </ChoiceMenu>
        )}
      </div>
      {recipientRoles.filter(isShown).map(role => (
        <KnownRow
          key={role}
          {...{ role, recipients, purpose }}
          people={answer}
          onChange={recipients => onChange({ recipients })}
        >
          {role === 'TO' &&
            recipientRoles
              .filter(other => !isShown(other))
              .map(other => (
                <Button
                  key={other}
                  type="button"
                  variant="ghost"
                  size="sm"
                  onClick={() => setOpened([...opened, other])}
                >
                  {recipientRoleLabel(other, language)}
                </Button>
              ))}
        </KnownRow>
      ))}
      {!isReached && (
        <Notice>
          {!answer.length
            ? t('Nobody here has an email address that you can see.')
            : answer.every(person => refusesEmail(person, purpose))
              ? t('Nobody here wants such messages any more.')
              : t('Nobody here has agreed to such messages. Note what they say of them on the page of the customer.')}
        </Notice>
      )}
      <ErrorNotice error={error} onRetry={reload} />
    </div>
  )
}

const isSameCustomer =
  ({ customer_id }: RecordRecipient) =>
  (other: RecordRecipient) =>
    other.customer_id === customer_id

interface KnownRowProps {
  role: RecipientRole
  recipients: readonly EmailRecipient[]
  purpose: EmailAbout['purpose']
  /** Missing until the server has answered. */
  people?: readonly RecordRecipient[]
  onChange: (recipients: EmailRecipient[]) => void
  children: React.ReactNode
}

function KnownRow({ role, recipients, purpose, people, onChange, children }: KnownRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const label = recipientRoleLabel(role, language)
  const review = t('This exact email contact needs consent or source review.')
  const find = (address: string) => people?.filter(person => sameAddress(person.address, address)) ?? []

  function problemOf(address: string) {
    if (!people) return
    const known = find(address)
    if (!known.length) return t('“{0}” belongs neither to the customer nor to a participant.', address)
    return known.some(person => mayGetEmail(person, purpose)) ? undefined : review
  }
  function toggle({ address, name }: RecordRecipient, isAdded: boolean) {
    const others = recipients.filter(person => !sameAddress(person.address, address))
    onChange(isAdded ? [...others, { role, address, name }] : others)
  }
  return (
    <div className="mail-to">
      <span aria-hidden>{label}</span>
      <fieldset className="mail-people" aria-label={label}>
        {recipients
          .filter(person => person.role === role)
          .map(person => (
            <RecipientChip
              key={person.address}
              address={person.address}
              name={find(person.address)[0]?.name ?? person.name}
              problem={problemOf(person.address)}
              onRemove={() => onChange(recipients.filter(other => other !== person))}
            />
          ))}
        <DropdownMenu>
          <DropdownMenuTrigger>
            <RiridaIconButton label={`${label}: ${t('Choose recipients')}`} disabled={!people?.length}>
              <RiridaUserPlus size={16} />
            </RiridaIconButton>
          </DropdownMenuTrigger>
          <DropdownMenuContent className="mail-known">
            <DropdownMenuLabel>{t('Customer and participants')}</DropdownMenuLabel>
            {people?.map(person => {
              const { customer_id, name, address } = person
              const isOpen = mayGetEmail(person, purpose)
              const isChosen = recipients.some(other => other.role === role && sameAddress(other.address, address))
              return (
                <DropdownMenuCheckboxItem
                  key={`${customer_id} ${address}`}
                  checked={isChosen}
                  disabled={!isOpen && !isChosen}
                  onCheckedChange={isAdded => toggle(person, isAdded)}
                  onSelect={event => event.preventDefault()}
                >
                  <Face name={name} size={22} />
                  <span>
                    <bdi>{name}</bdi>
                    <small>{isOpen ? <bdi dir="ltr">{address}</bdi> : review}</small>
                  </span>
                </DropdownMenuCheckboxItem>
              )
            })}
            {people
              ?.filter((person, at) => !mayGetEmail(person, purpose) && people.findIndex(isSameCustomer(person)) === at)
              .map(({ customer_id, name }) => (
                <DropdownMenuItem key={customer_id} asChild>
                  <Link to={createPageUrl('CRM', { section: 'contacts', customer: customer_id })}>
                    {t('Open the customer “{0}”', name)}
                  </Link>
                </DropdownMenuItem>
              ))}
          </DropdownMenuContent>
        </DropdownMenu>
      </fieldset>
      {children && <span className="mail-to-tools">{children}</span>}
    </div>
  )
}

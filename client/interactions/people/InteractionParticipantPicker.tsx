import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/interactions/people/copy.ts'
import {
  type ParticipantChoice,
  participantsOf,
  toggled,
  withAdmin,
} from '#client/interactions/people/participantChoice.ts'
import { ParticipantRow } from '#client/interactions/people/ParticipantRow.tsx'
import type { useColleagues } from '#client/interactions/people/useColleagues.ts'
import { InteractionModePicker } from '#client/interactions/terms/InteractionModePicker.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { selectedFirst } from '#client/ui/people/personProfile.ts'
import { resolvePresenceStatus } from '#client/ui/people/presence.ts'
import { useUserPresence } from '#client/ui/people/useUserPresence.ts'
import { LongList } from '#client/ui/table/LongList.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import { mentions } from '#common/core/words.ts'
import type { InteractionParticipant } from '#common/interactions/functions.ts'
import type { InteractionTerms } from '#common/interactions/terms.ts'
import { formatMemberCount } from '#common/people/memberCount.ts'

interface InteractionParticipantPickerProps {
  title: string
  /** The people to choose from, as `useColleagues` reads them. */
  people: ReturnType<typeof useColleagues>
  choice: ParticipantChoice
  onChange: (choice: ParticipantChoice) => void
  terms: InteractionTerms
  /** With this, whether everybody takes part can be decided here too. */
  onTerms?: (terms: InteractionTerms) => void
  /** Who takes part already. */
  records?: readonly InteractionParticipant[]
  disabled?: boolean
}

/** Whom a workspace sends into an interaction, and in which roles. */
export function InteractionParticipantPicker({
  title,
  people: { colleagues, isLoading, error, reload },
  choice,
  onChange,
  terms,
  onTerms,
  records = [],
  disabled = false,
}: InteractionParticipantPickerProps) {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const [search, setSearch] = useState('')
  const [isListShown, setIsListShown] = useState(false)
  const ownEmail = normalizeEmail(user?.email)
  const { fullInteraction: isFull } = terms
  const { roles, overrides } = choice

  const everybody = isFull ? colleagues.filter(({ isGuest }) => !isGuest) : colleagues
  const count = participantsOf(choice, terms, colleagues).length
  const found = search.trim() ? everybody.filter(({ name, email }) => mentions([name, email], search)) : everybody
  const shown = isFull ? found : selectedFirst(found, Object.keys(roles))
  const isLocked = disabled || !!error
  const { presence } = useUserPresence({
    emails: colleagues.map(({ email }) => email),
    currentUserEmail: ownEmail,
    enabled: !isFull || isListShown,
  })

  function changeTerms(next: InteractionTerms) {
    if (!next.fullInteraction && isFull) onChange(withAdmin(choice, ownEmail))
    onTerms?.(next)
  }
  const chooseAll = () =>
    onChange({
      overrides,
      roles: { ...Object.fromEntries(colleagues.map(({ email }) => [email, 'MEMBER'])), ...roles },
    })

  if (isLoading)
    return (
      <section className="grid gap-sm" aria-busy>
        <h3 className="font-medium">{title}</h3>
        <p className="flex items-center gap-sm text-muted">
          <Spinner aria-hidden /> {t('Preparing the workspace member list…')}
        </p>
      </section>
    )
  return (
    <section className="grid gap-md">
      {onTerms && <InteractionModePicker terms={terms} onChange={changeTerms} disabled={isLocked} />}
      <div className="grid gap-xs">
        <div className="flex items-center justify-between gap-sm">
          <h3 className="font-medium">{title}</h3>
          <Badge variant="secondary" aria-live="polite">
            {isFull ? formatMemberCount(count, language) : t('{0} selected', count)}
          </Badge>
        </div>
        <p className="text-muted">
          {isFull
            ? t(
                'Every active person joins while security roles such as Intern remain enforced. Future members are added automatically and removed members lose access automatically.',
              )
            : t(
                'Choose interaction admins, task routers, and members. These roles do not make anyone a member of the other workspace.',
              )}
        </p>
      </div>
      {error && (
        <Notice tone="danger" onRetry={reload}>
          {t('Workspace members could not be loaded. Retry before changing participants.')}
        </Notice>
      )}
      {isFull && (
        <dl className="grid gap-sm type-caption text-muted md:grid-cols-2">
          <div>
            <dt className="font-medium">{t('Roles stay enforced')}</dt>
            <dd>{t('Interns participate in the connection and shared Space, but not Interaction messaging.')}</dd>
          </div>
          <div>
            <dt className="font-medium">{t('Live, automatic team')}</dt>
            <dd>{t('Add this generated team to regular spaces and chats whenever needed.')}</dd>
          </div>
        </dl>
      )}
      {isFull ? (
        <Button
          type="button"
          variant="secondary"
          size="sm"
          className="justify-self-start"
          aria-expanded={isListShown}
          onClick={() => setIsListShown(!isListShown)}
        >
          {isListShown
            ? t('Hide members')
            : everybody.length === 1
              ? t('View one member')
              : t('View {0} members', everybody.length)}
        </Button>
      ) : (
        <>
          <Button
            type="button"
            variant="secondary"
            size="sm"
            className="justify-self-start"
            disabled={isLocked || colleagues.every(({ email }) => email in roles)}
            onClick={chooseAll}
          >
            {t('Select all workspace members ({0})', colleagues.length)}
          </Button>
          <p className="type-caption text-muted">
            {t(
              'Check the people you want. Selected people move to the top, where you can set their interaction roles. The other workspace’s admin adds their people.',
            )}
          </p>
        </>
      )}
      {(!isFull || isListShown) && (
        <>
          <RiridaSearchInput
            aria-label={t('Search workspace members')}
            placeholder={t('Search workspace members')}
            value={search}
            onChange={event => setSearch(event.target.value)}
          />
          {!shown.length && <p className="text-muted">{t('No matching people')}</p>}
          <div className="max-h-[50dvh] overflow-y-auto">
            <LongList as="ul" rows={shown}>
              {person => {
                const { email } = person
                const isSelf = email === ownEmail
                return (
                  <ParticipantRow
                    key={email}
                    person={person}
                    isSelf={isSelf}
                    isOnline={resolvePresenceStatus(presence[email], { isCurrentUser: isSelf }).isOnline}
                    role={isFull ? 'MEMBER' : roles[email]}
                    overrides={overrides[email] ?? {}}
                    terms={terms}
                    record={records.find(({ user_email }) => user_email === email)}
                    disabled={isLocked}
                    onToggle={() => onChange(toggled(choice, email))}
                    onRole={role => onChange({ overrides, roles: { ...roles, [email]: role } })}
                    onOverrides={own => onChange({ roles, overrides: { ...overrides, [email]: own } })}
                  />
                )
              }}
            </LongList>
          </div>
        </>
      )}
    </section>
  )
}

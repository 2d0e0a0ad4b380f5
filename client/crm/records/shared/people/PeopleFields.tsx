import { NoColleagues } from '#client/crm/records/shared/NoColleagues.tsx'
import { useText } from '#client/crm/records/shared/people/copy.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'

/** Says so if nobody knows who could be chosen, or that nobody can. */
export function ColleaguesNotice() {
  const t = useText()
  const { error, reload } = useCrmPeople()
  return (
    <>
      {!!error && (
        <Notice tone="danger" onRetry={reload}>
          {t('Your colleagues could not be loaded.')}
        </Notice>
      )}
      <NoColleagues />
    </>
  )
}

interface OwnerFieldProps {
  /** Who has it now. */
  saved: string
  value: string
  /** Not all who use the CRM can have it. */
  canGive?: (email: string) => boolean
  onChange: (email: string) => void
}

/** Who has something of the CRM. */
export function OwnerField({ saved, value, canGive = () => true, onChange }: OwnerFieldProps) {
  const t = useText()
  const { people } = useCrmPeople()
  const { members } = useMemberDirectory()
  return (
    <FormField label={t('Owner')}>
      <PeopleMultiPicker
        selectionMode="single"
        fitTrigger
        canClear={false}
        // Whoever has it now is there to be seen, also if they do not use the CRM any more.
        members={members.filter(each => each.email === saved || (people.includes(each) && canGive(each.email)))}
        selectedEmails={[value]}
        ariaLabel={t('Find a colleague by email')}
        secondaryLabel={t('People who use the CRM')}
        onToggle={onChange}
      />
    </FormField>
  )
}

const NO_TEAM = 'none'

interface TeamFieldProps {
  value: string | null
  onChange: (team_id: string | null) => void
  hint?: string
}

/** Which team edits something of the CRM beside its owner. */
export function TeamField({ value, onChange, hint }: TeamFieldProps) {
  const t = useText()
  const { teams } = useMemberDirectory()
  return (
    <ChoiceField
      label={t('Team')}
      hint={hint}
      value={value ?? NO_TEAM}
      onChange={team => onChange(team === NO_TEAM ? null : team)}
      options={[[NO_TEAM, t('No team')], ...teams.map(({ id, name }) => [id, name] as const)]}
    />
  )
}

interface OwnerFieldsProps {
  /** Who has it now. */
  saved: string
  value: { owner_email: string; team_id: string | null }
  onChange: (change: Partial<OwnerFieldsProps['value']>) => void
}

/** Who has something of the CRM, and which team edits it too. */
export function OwnerFields({ saved, value: { owner_email, team_id }, onChange }: OwnerFieldsProps) {
  return (
    <>
      <OwnerField saved={saved} value={owner_email} onChange={email => onChange({ owner_email: email })} />
      <TeamField value={team_id} onChange={team => onChange({ team_id: team })} />
    </>
  )
}

interface Grants {
  reader_emails: string[]
  editor_emails: string[]
}

interface GrantFieldsProps {
  owner_email: string
  value: Grants
  onChange: (value: Grants) => void
}

/** Which colleagues read or edit something of the CRM beside its owner. */
export function GrantFields({ owner_email, value, onChange }: GrantFieldsProps) {
  const t = useText()
  const { people, isLoading } = useCrmPeople()
  const personOf = usePersonOf()
  const grants = [
    ...value.editor_emails.map(email => ({ email, role: 'EDIT' })),
    ...value.reader_emails.map(email => ({ email, role: 'READ' })),
  ].toSorted((one, other) => one.email.localeCompare(other.email))

  function grant(email: string, role?: string) {
    const others = (emails: string[]) => emails.filter(each => each !== email)
    onChange({
      reader_emails: [...others(value.reader_emails), ...(role === 'READ' ? [email] : [])],
      editor_emails: [...others(value.editor_emails), ...(role === 'EDIT' ? [email] : [])],
    })
  }
  return (
    <>
      <PeopleMultiPicker
        selectionMode="single"
        fitTrigger
        members={people.filter(({ email }) => email !== owner_email && !grants.some(each => each.email === email))}
        loading={isLoading}
        ariaLabel={t('Find a colleague by email')}
        emptyLabel={t('Find a colleague by email')}
        secondaryLabel={t('People who use the CRM')}
        onToggle={email => grant(email, 'READ')}
      />
      {grants.length > 0 && (
        <ul className="grid gap-sm">
          {grants.map(({ email, role }) => {
            const person = personOf(email)
            const { name } = person
            return (
              <li key={email} className="flex min-h-touch items-center gap-sm">
                <PersonAvatar profile={person} size={28} />
                <div className="min-w-0 flex-1">
                  <bdi className="block truncate">{name}</bdi>
                  {name !== email && <bdi className="block truncate type-caption text-muted">{email}</bdi>}
                </div>
                <Select value={role} onValueChange={next => grant(email, next)}>
                  <SelectTrigger className="w-auto flex-none" aria-label={t('Access level of {0}', name)}>
                    <SelectValue />
                  </SelectTrigger>
                  <SelectContent>
                    <SelectItem value="READ">{t('Read')}</SelectItem>
                    <SelectItem value="EDIT">{t('Edit')}</SelectItem>
                  </SelectContent>
                </Select>
                <RiridaIconButton label={t('Remove access of {0}', name)} onClick={() => grant(email)}>
                  <CloseGlyph />
                </RiridaIconButton>
              </li>
            )
          })}
        </ul>
      )}
    </>
  )
}

import { useEffect } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/records/page/copy.ts'
import { NoColleagues } from '#client/crm/records/shared/NoColleagues.tsx'
import { assignRecord, type RecordAccess, shareRecord } from '#client/crm/records/shared/recordPeople.ts'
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
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

interface Props {
  record: RecordOf<'CrmRecord'>
  onClose: () => void
}

/** Who has a record, or who reads and edits it beside them. */
export default function RecordAccessDialog({ record_id, mode, onClose }: RecordAccess & { onClose: () => void }) {
  const { record, isLoading, error } = useRecord('CrmRecord', record_id)
  const isGone = !record && !isLoading && !error
  useEffect(() => {
    if (isGone) onClose()
  }, [isGone, onClose])
  if (!record) return null
  return mode === 'sharing' ? <IndividualAccess {...{ record, onClose }} /> : <OwnerAndTeam {...{ record, onClose }} />
}

const NO_TEAM = 'none'

function OwnerAndTeam({ record, onClose }: Props) {
  const t = useText()
  const { people, teams, error, reload } = useCrmPeople()
  const { members } = useMemberDirectory()
  const { id: record_id, record_revision: revision, title, owner_email, team_id = null } = record
  const draft = useCrmDraft('CRM_ASSIGNMENT', { owner_email, team_id }, record_id)
  const { fields, request, update } = draft
  // Whoever has it now is there to be seen, also if they do not use the CRM any more.
  const offered = members.filter(each => each.email === owner_email || people.includes(each))
  return (
    <DraftDialog
      title={t('Owner and team')}
      description={t('These permissions apply to this record. A job title alone does not grant access.')}
      saveLabel={t('Save')}
      canSave={!!fields.owner_email && draft.isChanged}
      draft={draft}
      save={() => request.send(assignRecord, { record_id, revision, ...fields }, title)}
      onClose={onClose}
    >
      <Notice>
        {t('Transferring ownership can remove your own access. Previous owners are not automatically retained.')}
      </Notice>
      <CrmCurrentVersionNotice draft={draft} />
      {!!error && (
        <Notice tone="danger" onRetry={reload}>
          {t('Your colleagues could not be loaded.')}
        </Notice>
      )}
      <NoColleagues />
      <FormField label={t('Owner')}>
        <PeopleMultiPicker
          selectionMode="single"
          fitTrigger
          canClear={false}
          members={offered}
          selectedEmails={[fields.owner_email]}
          ariaLabel={t('Find a colleague by email')}
          secondaryLabel={t('People who use the CRM')}
          onToggle={email => update('owner_email', email)}
        />
      </FormField>
      <ChoiceField
        label={t('Team')}
        value={fields.team_id ?? NO_TEAM}
        onChange={team => update('team_id', team === NO_TEAM ? null : team)}
        options={[[NO_TEAM, t('No team')], ...teams.map(({ id, name }) => [id, name] as const)]}
      />
    </DraftDialog>
  )
}

function IndividualAccess({ record, onClose }: Props) {
  const t = useText()
  const { people, isLoading, error, reload } = useCrmPeople()
  const { members } = useMemberDirectory()
  const {
    id: record_id,
    record_revision: revision,
    title,
    owner_email,
    reader_emails = [],
    editor_emails = [],
  } = record
  const draft = useCrmDraft('CRM_SHARING', { reader_emails, editor_emails }, record_id)
  const { fields, request } = draft
  const grants = [
    ...fields.editor_emails.map(email => ({ email, role: 'EDIT' })),
    ...fields.reader_emails.map(email => ({ email, role: 'READ' })),
  ].toSorted((one, other) => one.email.localeCompare(other.email))

  function grant(email: string, role?: string) {
    const others = (emails: string[]) => emails.filter(each => each !== email)
    draft.replace({
      reader_emails: [...others(fields.reader_emails), ...(role === 'READ' ? [email] : [])],
      editor_emails: [...others(fields.editor_emails), ...(role === 'EDIT' ? [email] : [])],
    })
  }
  return (
    <DraftDialog
      title={t('Individual access')}
      description={t('These permissions apply to this record. A job title alone does not grant access.')}
      saveLabel={t('Save')}
      canSave={draft.isChanged}
      draft={draft}
      save={() => request.send(shareRecord, { record_id, revision, ...fields }, title)}
      onClose={onClose}
    >
      <CrmCurrentVersionNotice draft={draft} />
      {!!error && (
        <Notice tone="danger" onRetry={reload}>
          {t('Your colleagues could not be loaded.')}
        </Notice>
      )}
      <NoColleagues />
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
            const person = members.find(each => each.email === email)
            const name = person?.name ?? email
            return (
              <li key={email} className="flex min-h-touch items-center gap-sm">
                <PersonAvatar profile={person ?? { email }} size={28} />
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
    </DraftDialog>
  )
}

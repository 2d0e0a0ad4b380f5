import { NoColleagues } from '#client/crm/records/shared/NoColleagues.tsx'
import { useText } from '#client/crm/records/shared/people/copy.ts'
import type { PeopleFormProps } from '#client/crm/records/shared/people/PeopleForm.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'

const NO_TEAM = 'none'

interface Owned {
  owner_email: string
  team_id?: string | null
}

/** Who has something of the CRM. */
export function OwnerAndTeam(props: PeopleFormProps<Owned, { owner_email: string; team_id: string | null }>) {
  const t = useText()
  const { of, family, save, review, onClose } = props
  const {
    title = t('Owner and team'),
    description = t('These permissions apply to this record. A job title alone does not grant access.'),
    saveLabel = t('Save'),
  } = props
  const { people, teams, error, reload } = useCrmPeople()
  const { members } = useMemberDirectory()
  const { id, owner_email, team_id = null } = of
  const draft = useCrmDraft(family, { owner_email, team_id }, `owner ${id}`)
  const { fields, request, update } = draft
  const [isReviewed, setIsReviewed] = useReview(fields, owner_email, team_id)
  // Whoever has it now is there to be seen, also if they do not use the CRM any more.
  const offered = members.filter(each => each.email === owner_email || people.includes(each))
  return (
    <DraftDialog
      {...{ title, description, saveLabel }}
      canSave={!!fields.owner_email && draft.isChanged && (!review || isReviewed)}
      draft={draft}
      save={() => save(fields, request.send)}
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
      {review && (
        <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
          {review}
        </Checkbox>
      )}
    </DraftDialog>
  )
}

import type { ReactNode } from 'react'
import { useText } from '#client/crm/records/shared/people/copy.ts'
import { ColleaguesNotice, OwnerField, OwnerFields } from '#client/crm/records/shared/people/PeopleFields.tsx'
import type { PeopleFormProps } from '#client/crm/records/shared/people/PeopleForm.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'

interface Owned {
  owner_email: string
  team_id?: string | null
}

interface OwnerAndTeamProps extends PeopleFormProps<Owned, { owner_email: string; team_id: string | null }> {
  /** It goes to one of these colleagues alone, and stays with its team. */
  canGive?: (email: string) => boolean
  /** What else they read before they save. */
  children?: ReactNode
}

/** Who has something of the CRM. */
export function OwnerAndTeam(props: OwnerAndTeamProps) {
  const t = useText()
  const { of, family, save, review, canGive, onClose } = props
  const {
    title = t('Owner and team'),
    description = t('These permissions apply to this record. A job title alone does not grant access.'),
    saveLabel = t('Save'),
  } = props
  const { id, owner_email, team_id = null } = of
  const draft = useCrmDraft(family, { owner_email, team_id }, `owner ${id}`)
  const { fields, request } = draft
  const [isReviewed, setIsReviewed] = useReview(fields, owner_email, team_id)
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
      {props.children}
      <CrmCurrentVersionNotice draft={draft} />
      <ColleaguesNotice />
      {canGive ? (
        <OwnerField
          saved={owner_email}
          value={fields.owner_email}
          canGive={canGive}
          onChange={email => draft.replace({ owner_email: email })}
        />
      ) : (
        <OwnerFields saved={owner_email} value={fields} onChange={draft.replace} />
      )}
      {review && (
        <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
          {review}
        </Checkbox>
      )}
    </DraftDialog>
  )
}

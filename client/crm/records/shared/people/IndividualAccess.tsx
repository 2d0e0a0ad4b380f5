import { useText } from '#client/crm/records/shared/people/copy.ts'
import { ColleaguesNotice, GrantFields } from '#client/crm/records/shared/people/PeopleFields.tsx'
import type { PeopleFormProps } from '#client/crm/records/shared/people/PeopleForm.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'

interface Shared {
  owner_email: string
  reader_emails?: string[]
  editor_emails?: string[]
}

/** Which colleagues read and edit something of the CRM beside its owner. */
export function IndividualAccess(props: PeopleFormProps<Shared, { reader_emails: string[]; editor_emails: string[] }>) {
  const t = useText()
  const { of, family, save, review, onClose } = props
  const {
    title = t('Individual access'),
    description = t('These permissions apply to this record. A job title alone does not grant access.'),
    saveLabel = t('Save'),
  } = props
  const { id, owner_email, reader_emails = [], editor_emails = [] } = of
  const draft = useCrmDraft(family, { reader_emails, editor_emails }, `access ${id}`)
  const { fields, request } = draft
  const [isReviewed, setIsReviewed] = useReview(fields, reader_emails, editor_emails)
  return (
    <DraftDialog
      {...{ title, description, saveLabel }}
      canSave={draft.isChanged && (!review || isReviewed)}
      draft={draft}
      save={() => save(fields, request.send)}
      onClose={onClose}
    >
      <CrmCurrentVersionNotice draft={draft} />
      <ColleaguesNotice />
      <GrantFields owner_email={owner_email} value={fields} onChange={draft.replace} />
      {review && (
        <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
          {review}
        </Checkbox>
      )}
    </DraftDialog>
  )
}

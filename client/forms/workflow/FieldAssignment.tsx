import { useState } from 'react'
import { asRequest } from '#client/core/requests/asRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { assignFormResponseField } from '#client/forms/workflow/data.ts'
import { usePeopleNames } from '#client/forms/workflow/usePeopleNames.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FormElement } from '#common/forms/schema.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'

interface FieldAssignmentProps {
  details: FormResponseDetails
  element: FormElement
  assignment?: RecordOf<'FormAssignment'>
  reload: () => void
}

const assign = asRequest('FORM_ASSIGNMENT', assignFormResponseField, ({ responseId, fieldId }) => ({
  subject: `${responseId} ${fieldId}`,
}))

/** Who is to fill in or sign one field of a response, or has done so. Whoever looks after the response chooses them. */
export function FieldAssignment({ details, element, assignment, reload }: FieldAssignmentProps) {
  const t = useText()
  const { user } = useAuth()
  const nameOf = usePeopleNames()
  const { response, form, access } = details
  const { colleagues: members } = useMemberDirectory(form.workspace_id!)
  const [isSaving, setSaving] = useState(false)
  const isSignature = element.type === 'SIGNATURE'
  const minute = useMinute()
  const { status, assignee_email, assignee_name, external_signer, due_at } = assignment ?? {}
  const name = nameOf(assignee_email, assignee_name)
  const isDone = status === 'COMPLETED'
  const hasLinkEnded = external_signer && !!due_at && Date.parse(due_at) <= minute * 60_000
  // Under a signature stands who has given it.
  if (isDone && isSignature) return

  async function give(assigneeEmail: string | null) {
    setSaving(true)
    await attempt(() => assign({ responseId: response.id, fieldId: element.id, assigneeEmail }), {
      failed: t('The field was not assigned.'),
      done: assigneeEmail ? t('Field assigned') : t('Nobody is asked for it any more'),
    })
    setSaving(false)
    reload()
  }

  const isChosenHere = access.can_manage && !isDone && !external_signer
  return (
    <div className="form-asked">
      {assignment && (
        <small className={!isDone && hasLinkEnded ? 'is-late' : undefined}>
          {isDone
            ? t('Filled in by')
            : hasLinkEnded
              ? t('The link to sign has ended')
              : isSignature
                ? t('Signature requested')
                : t('Requested')}
        </small>
      )}
      {isChosenHere ? (
        <PeopleMultiPicker
          selectionMode="single"
          members={members}
          currentUserEmail={user?.email}
          selectedEmails={assignee_email ? [assignee_email] : []}
          disabled={isSaving}
          onToggle={(email, isSelected) => void give(isSelected ? email : null)}
          ariaLabel={`${isSignature ? t('Assign signer') : t('Assign person')}: ${element.label}`}
          emptyLabel={isSignature ? t('Assign signer') : t('Assign person')}
          searchPlaceholder={t('Search name or email…')}
          noMatchesLabel={t('No matching people')}
          addLabel={t('Add person')}
          removeLabel={t('Remove person')}
        />
      ) : (
        <span className="form-asked-person">
          <Face name={name} size={22} />
          <bdi>{name}</bdi>
          {external_signer && !isDone && access.can_manage && (
            <RiridaIconButton label={t('Remove person')} disabled={isSaving} onClick={() => void give(null)}>
              <RiridaClose size={16} />
            </RiridaIconButton>
          )}
        </span>
      )}
    </div>
  )
}

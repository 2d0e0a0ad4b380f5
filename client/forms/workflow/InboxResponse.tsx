import type { ReactNode } from 'react'
import { AssignedField } from '#client/forms/workflow/AssignedField.tsx'
import { FormCorrespondenceDetails } from '#client/forms/workflow/FormCorrespondenceDetails.tsx'
import { ResponseRoutingSection } from '#client/forms/workflow/ResponseRoutingSection.tsx'
import { ResponseSheet } from '#client/forms/workflow/ResponseSheet.tsx'
import { useFormResponse } from '#client/forms/workflow/useFormResponse.ts'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { formSchemaElements } from '#common/forms/schema.ts'

interface InboxResponseProps {
  responseId: string
  /** What the notification says, if the response is closed to the person by now. */
  words: ReactNode
  /** What the person is asked for, if that is one field of it. */
  assignmentId?: string
}

/** A response beside the inbox, with all that its reader can do about it. */
export function InboxResponse({ responseId, words, assignmentId }: InboxResponseProps) {
  const { details, error, reload } = useFormResponse(responseId)
  const { status } = (error ?? {}) as { status?: number }
  if (status === 403 || status === 404) return words
  if (!details) return <UnreadRecords error={(error as Error) ?? null} reload={reload} />
  const asked = details.field_assignments.find(({ id, status }) => id === assignmentId && status === 'PENDING')
  const element = formSchemaElements(details.version.schema_json).find(({ id }) => id === asked?.field_id)
  return (
    <div className="inbox-ui-detail-scroll flex flex-col gap-lg overflow-auto p-lg">
      <h2 className="type-h3">
        <bdi>{details.response.correspondence?.subject || details.form.name}</bdi>
      </h2>
      <FormCorrespondenceDetails response={details.response} />
      {asked && element && <AssignedField assignment={asked} element={element} onDone={reload} />}
      <ResponseSheet details={details} except={element?.id} />
      <ResponseRoutingSection details={details} reload={reload} />
    </div>
  )
}

import '#client/forms/workflow/Workflow.css'
import type { ReactNode } from 'react'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { ResponseSheet } from '#client/forms/workflow/ResponseSheet.tsx'
import { useFormResponse } from '#client/forms/workflow/useFormResponse.ts'
import { ResponseNames } from '#client/forms/workflow/usePeopleNames.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

interface ResponseAnswersProps {
  responseId: string
  /** Stands here if the response is gone, or closed to the person by now. */
  missing: ReactNode
}

/** What somebody has answered in a form, for whoever may open that, and nothing to do about it. */
export default function ResponseAnswers({ responseId, missing }: ResponseAnswersProps) {
  const { details, error, reload } = useFormResponse(responseId)
  if ([403, 404].includes(refusalStatus(error) ?? 0)) return missing
  if (!details) return <UnreadRecords error={(error as Error) ?? null} reload={reload} />
  return (
    <ResponseNames value={details.names}>
      <ResponseSheet details={details} />
    </ResponseNames>
  )
}

import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/forms/responses/copy.ts'
import { bulkReferFormResponses } from '#client/forms/workflow/data.ts'
import { ReferralForm } from '#client/forms/workflow/ReferralForm.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { ReceivedResponse } from '#common/forms/output/functions.ts'

interface BulkReferralDialogProps {
  workspaceId: string
  responses: ReceivedResponse[]
  /** These are on their way. */
  onReferred: (ids: string[]) => void
  onClose: () => void
}

/** Refers several responses at once. What is refused for some of them stands there, and the others go. */
export function BulkReferralDialog({ workspaceId, responses, onReferred, onClose }: BulkReferralDialogProps) {
  const t = useText()
  const request = useRequest('FORM_REFERRAL', 'several')
  const [refused, setRefused] = useState<{ id: string; text: string }[]>([])
  const nameOf = (id: string) => {
    const response = responses.find(each => each.id === id)
    return response?.subject || response?.form_name || id
  }
  return (
    <ReferralForm
      title={t('Refer selected responses ({0})', responses.length)}
      description={t(
        'Each referral remains linked to its original response and official number. You can select up to 50 responses you manage.',
      )}
      saveLabel={t('Refer selected')}
      workspaceId={workspaceId}
      request={request}
      send={async referral => {
        const response_ids = responses.map(({ id }) => id).toSorted()
        const wanted = { ...referral, workspace_id: workspaceId, response_ids }
        const { results } = await request.send(bulkReferFormResponses, wanted, t('Refer selected'))
        setRefused(
          results.flatMap(({ response_id: id, ok, error = '' }) =>
            ok ? [] : [{ id, text: `${nameOf(id)}: ${error}` }],
          ),
        )
        onReferred(results.filter(({ ok }) => ok).map(({ response_id }) => response_id))
        return results.every(({ ok }) => ok)
      }}
      onClose={onClose}
    >
      {refused.length > 0 && (
        <Notice tone="danger">
          <ul>
            {refused.map(({ id, text }) => (
              <li key={id}>
                <bdi>{text}</bdi>
              </li>
            ))}
          </ul>
        </Notice>
      )}
    </ReferralForm>
  )
}

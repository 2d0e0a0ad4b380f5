/*
 * Lets a customer open a support request with a title and details. Both must hold more than
 * blanks, and the customer must have ticked that they were reviewed, before the request can be
 * sent. The id that comes back goes to `onOpened`, which lets the caller go on to the new case.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/messaging/copy.ts'
import { openPortalCase } from '#client/crm/messaging/data.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import { MOST_LETTERS } from '#common/crm/messaging/lifetimes.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'

interface NewPortalCaseProps {
  /**
   * Spread whole into the request, and so it decides for which account and workspace the case is
   * opened.
   */
  place: PortalPlace
  /**
   * Called only once the request has been answered; if sending throws, it is skipped.
   */
  onOpened: (id: string) => void
  onClose: () => void
}

/** A customer asks for something. */
export function NewPortalCase({ place, onOpened, onClose }: NewPortalCaseProps) {
  const t = useText()
  // The workspace is named outright from the place, as the fourth argument. The third is the place
  // for a callback, which is not needed here.
  const request = useRequest('PORTAL_TICKET', place.principal_id, undefined, place.workspace_id)
  const [title, setTitle] = useState('')
  const [body, setBody] = useState('')
  const [isReviewed, setIsReviewed] = useReview(title, body)
  return (
    <FormDialog
      title={t('New support request')}
      saveLabel={t('Create support request')}
      canSave={isReviewed && !!title.trim() && !!body.trim()}
      save={async () => onOpened((await request.send(openPortalCase, { ...place, title, body }, title)).id)}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Request title')}>
        <Input dir="auto" maxLength={200} value={title} onChange={event => setTitle(event.target.value)} />
      </FormField>
      <FormField label={t('Request details')}>
        <Textarea rows={5} maxLength={MOST_LETTERS} value={body} onChange={event => setBody(event.target.value)} />
      </FormField>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed this request and its customer-facing details.')}
      </Checkbox>
    </FormDialog>
  )
}

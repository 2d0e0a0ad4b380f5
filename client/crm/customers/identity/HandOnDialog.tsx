/*
 * Hands the customers of one owner to one colleague, with a written reason. The selection in
 * `customers` goes to the request just as it was passed in, while the draft carries only the new
 * owner and the evidence.
 */
import { useText } from '#client/crm/customers/copy.ts'
import { handOnCustomers } from '#client/crm/customers/data.ts'
import { NewOwnerFields } from '#client/crm/customers/identity/NewOwnerFields.tsx'
import type { HandingOn } from '#client/crm/customers/identity/openProfileDialogs.ts'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'

export default function HandOnDialog({ customers, scope, onClose }: HandingOn & { onClose: () => void }) {
  const t = useText()
  const { owner } = customers
  // The draft starts with the present owner, and saving stays off until a different one is chosen.
  // The owner is part of the draft's key, so drafts for two owners stay apart.
  const draft = useCrmDraft('CRM_CUSTOMER', { owner_email: owner, evidence: '' }, `customers of ${owner}`)
  const { owner_email, evidence } = draft.fields
  return (
    <DraftDialog
      title={t('Hand these customers on')}
      description={scope}
      saveLabel={t('Hand on')}
      canSave={owner_email !== owner && !!evidence.trim()}
      draft={draft}
      save={() => draft.request.send(handOnCustomers, { customers, owner_email, evidence }, scope)}
      onClose={onClose}
    >
      <p className="text-muted">{t('All of them go to one colleague. Deals and tickets keep their own people.')}</p>
      <NewOwnerFields owner={owner} value={draft.fields} onChange={draft.update} />
    </DraftDialog>
  )
}

import { useRecord } from '#client/core/data/useRecord.ts'
import { AccountAccess } from '#client/crm/operations/agreements/AccountAccess.tsx'
import { CoverageForm } from '#client/crm/operations/agreements/CoverageForm.tsx'
import type { AccountOperation } from '#client/crm/operations/agreements/data.ts'
import { PublishAgreement } from '#client/crm/operations/agreements/PublishAgreement.tsx'
import { WaitingEditor } from '#client/crm/records/shared/WaitingEditor.tsx'

interface ServiceEditorProps {
  account_id: string
  operation: AccountOperation
  onClose: () => void
}

const forms = { PUBLISH: PublishAgreement, LIFECYCLE: CoverageForm, ACCESS: AccountAccess }

/** Changes a service account in one way, as it is now. */
export default function ServiceEditor({ account_id, operation, onClose }: ServiceEditorProps) {
  const found = useRecord('CrmServiceAccount', account_id)
  const Form = forms[operation]
  return found.record ? (
    <Form account={found.record} onClose={onClose} />
  ) : (
    <WaitingEditor from={found} onClose={onClose} />
  )
}

import { AccountingResourceFacts } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import {
  bindingLifecycle,
  linkLifecycle,
  reviewBindingLifecycle,
  reviewLinkLifecycle,
} from '#client/crm/accounting/data.ts'
import { ReviewedDialog } from '#client/crm/accounting/ReviewedDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { AssociationReview, FinanceReference } from '#common/crm/accounting/functions.ts'

interface AssociationLifecycleDialogProps {
  of: { binding: RecordOf<'CrmAccountingBinding'> } | { record_id: string; link: FinanceReference }
  /** What it is to be from now on. */
  retired: boolean
  /** It stays as it is, and somebody has looked at it again. */
  reviewOnly?: boolean
  onClose: () => void
}

/** Ends the association of an account or an invoice, brings it back, or confirms that it still holds. */
export default function AssociationLifecycleDialog(props: AssociationLifecycleDialogProps) {
  const { of, retired, reviewOnly = false, onClose } = props
  const t = useText()
  const dialog = {
    title: reviewOnly
      ? t('Review association')
      : retired
        ? t('Retire original finance association')
        : t('Restore original finance association'),
    description: t('Review the unchanged original association. This does not change the source invoice or payment.'),
    reviewLabel: t('Review original lifecycle change'),
    draw: ({ resource }: AssociationReview) => <AccountingResourceFacts resource={resource} />,
    onClose,
  }
  return 'binding' in of ? (
    <ReviewedDialog
      {...dialog}
      asked={{ binding_id: of.binding.id, retired }}
      read={reviewBindingLifecycle}
      change={bindingLifecycle}
    />
  ) : (
    <ReviewedDialog
      {...dialog}
      asked={{ record_id: of.record_id, reference_id: of.link.id, retired }}
      read={reviewLinkLifecycle}
      change={linkLifecycle}
    />
  )
}

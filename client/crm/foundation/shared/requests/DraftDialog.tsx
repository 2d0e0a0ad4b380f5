import type { ComponentProps } from 'react'
import { useText } from '#client/crm/foundation/shared/requests/copy.ts'
import type { useCrmDraft } from '#client/crm/foundation/shared/requests/useCrmDraft.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'

interface DraftDialogProps extends Omit<ComponentProps<typeof FormDialog>, 'request' | 'closeLabel'> {
  draft: Pick<ReturnType<typeof useCrmDraft>, 'request' | 'isChanged'>
}

/** A `FormDialog` around a draft. Whoever closes it reads there that what they have typed stays. */
export function DraftDialog({ draft, ...props }: DraftDialogProps) {
  const t = useText()
  const closeLabel = draft.isChanged ? t('Close and keep draft') : undefined
  return <FormDialog {...props} request={draft.request} closeLabel={closeLabel} />
}

import type { ComponentProps } from 'react'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { useText } from '#client/ui/requests/copy.ts'
import type { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'

interface DraftDialogProps extends Omit<ComponentProps<typeof FormDialog>, 'request' | 'closeLabel' | 'savesItself'> {
  draft: Pick<ReturnType<typeof useCrmDraft>, 'request' | 'isChanged'>
}

/** A `FormDialog` around a draft. Whoever closes it reads there that what they have typed stays. */
export function DraftDialog({ draft, ...props }: DraftDialogProps) {
  const t = useText()
  const closeLabel = draft.isChanged ? t('Close and keep draft') : undefined
  return <FormDialog {...props} request={draft.request} closeLabel={closeLabel} savesItself />
}

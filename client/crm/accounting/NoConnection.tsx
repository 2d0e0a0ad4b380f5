import { useText } from '#client/crm/accounting/copy.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'

interface NoConnectionProps {
  /** There are some, but none into which the person may bring files. */
  isAny: boolean
  /** Leads to where they are connected, and to what teams may do with them. */
  configure: () => void
}

/** Says why there is no accounting connection to choose, and who can change that. */
export function NoConnection({ isAny, configure }: NoConnectionProps) {
  const t = useText()
  const mayManage = !!useCrmGate().access?.capabilities.configure
  return (
    <AppEmptyState
      title={
        isAny
          ? t('There is no connection to which you can add files.')
          : t('There is no accounting connection that you can open.')
      }
      description={
        !mayManage && t('Whoever configures the CRM can connect one, and say what your team may do with it.')
      }
      action={mayManage && <Button onClick={configure}>{t('Connection settings')}</Button>}
    />
  )
}

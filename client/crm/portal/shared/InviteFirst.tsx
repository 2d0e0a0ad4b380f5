import { useArchiveWords } from '#client/crm/customers/shared/useArchiveWords.ts'
import { useText } from '#client/crm/portal/copy.ts'
import { CustomerNotice } from '#client/crm/portal/shared/CustomerNotice.tsx'
import { useOtherKeeper } from '#client/crm/portal/shared/useOtherKeeper.ts'
import { Notice, type NoticeProps } from '#client/ui/kit/Notice.tsx'

/** For what customers get on a page of their own, while nobody has joined it. Only whoever looks after them invites them there. */
export function InviteFirst({ customer_id, tone }: Pick<NoticeProps, 'tone'> & { customer_id: string }) {
  const t = useText()
  const keeper = useOtherKeeper(customer_id)
  const archived = useArchiveWords(customer_id)
  if (archived)
    return (
      <CustomerNotice tone={tone} customer_id={customer_id}>
        {archived}
      </CustomerNotice>
    )
  if (keeper)
    return (
      <Notice tone={tone}>
        {t(
          'First the customer has to join a page of their own. {0}, who looks after them, can invite them to it.',
          keeper,
        )}
      </Notice>
    )
  return (
    <CustomerNotice tone={tone} customer_id={customer_id}>
      {t('First the customer has to join a page of their own. You can invite them to it.')}
    </CustomerNotice>
  )
}

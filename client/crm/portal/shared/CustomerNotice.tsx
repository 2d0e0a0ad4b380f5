/*
 * Wraps a notice with a link that opens the given customer in the phonebook section of the CRM.
 */
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/portal/copy.ts'
import { Notice, type NoticeProps } from '#client/ui/kit/Notice.tsx'

/** Says what a customer lacks, and leads to where that is put right. */
export function CustomerNotice({
  customer_id,
  ...notice
}: Pick<NoticeProps, 'tone' | 'children'> & { customer_id: string }) {
  const t = useText()
  // The remaining props are spread last and would override the action, but the type lets only tone
  // and children through, so the link stays.
  return (
    <Notice
      action={
        <Link
          className="font-medium text-primary"
          to={createPageUrl('CRM', { section: 'phonebook', customer: customer_id })}
        >
          {t('Open the customer')}
        </Link>
      }
      {...notice}
    />
  )
}

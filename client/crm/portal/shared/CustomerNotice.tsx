import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/portal/copy.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Says what a customer lacks, and leads to where that is put right. */
export function CustomerNotice({ customer_id, children }: { customer_id: string; children: ReactNode }) {
  const t = useText()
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
    >
      {children}
    </Notice>
  )
}

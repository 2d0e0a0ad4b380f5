import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/commercial/pricing/copy.ts'
import { assignments } from '#client/crm/commercial/pricing/data.ts'
import { openPriceAssignment } from '#client/crm/commercial/pricing/openPricing.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { AssignedBook } from '#common/crm/commercial/pricing/functions.ts'

/** Which price book a customer has for each currency. */
export default function CustomerPriceAssignmentsPanel({ customer, profiles, canEdit }: CustomerSectionProps) {
  const t = useText()
  const { id } = customer
  const { answer, error, reload } = useAnswer(
    () => assignments({ customer_id: id, __fresh: true }),
    change =>
      change.entity === 'CrmPriceBook' ||
      (change.entity === 'CrmCustomer' && profiles.some(each => each.id === change.id)),
    profiles.map(each => each.id).join(),
  )
  return (
    <RecordBlock
      title={t('Original customer price assignments')}
      isWaiting={!answer && !error}
      actions={
        canEdit && (
          <RiridaIconButton
            label={t('Assign price book')}
            onClick={() =>
              openPriceAssignment({ customer, profiles: profiles.filter(({ archived_at }) => !archived_at) })
            }
          >
            <RiridaPlus size={16} />
          </RiridaIconButton>
        )
      }
    >
      {error && !answer ? (
        <ErrorNotice error={error} onRetry={reload} />
      ) : (
        !!answer?.length && (
          <>
            <p className="type-caption text-muted">
              {t('Customer merges do not spread negotiated prices to other original profiles.')}
            </p>
            <ul>
              {answer.map(assigned => {
                const own = profiles.find(each => each.id === assigned.customer_id) ?? customer
                return (
                  <Assigned
                    key={assigned.id}
                    assigned={assigned}
                    customer={own}
                    canEdit={!own.archived_at}
                    isNamed={profiles.length > 1}
                  />
                )
              })}
            </ul>
          </>
        )
      )}
    </RecordBlock>
  )
}

interface AssignedProps extends Omit<CustomerSectionProps, 'profiles'> {
  assigned: AssignedBook
  /** The customer has several profiles: it says which of them has this book. */
  isNamed: boolean
}

function Assigned({ assigned, customer, canEdit, isNamed }: AssignedProps) {
  const t = useText()
  const { book, currency, retired, reviewRequired, canOpen, canManage } = assigned
  return (
    <li className="flex min-h-row items-center gap-md">
      {canOpen ? (
        <Link
          dir="auto"
          className="min-w-0 truncate"
          to={createPageUrl('CRM', { section: 'pricing', record: book.id })}
        >
          {book.name}
        </Link>
      ) : (
        <bdi className="min-w-0 truncate">{book.name}</bdi>
      )}
      <bdi className="text-muted">{currency}</bdi>
      {isNamed && <bdi className="min-w-0 truncate text-muted">{customer.name}</bdi>}
      {retired ? (
        <Badge variant="secondary">{t('Retired')}</Badge>
      ) : (
        reviewRequired && <Badge variant="secondary">{t('This price book is archived.')}</Badge>
      )}
      {canEdit && canManage && (
        <DropdownMenu>
          <DropdownMenuTrigger asChild>
            <RiridaIconButton label={`${t('More')}: ${book.name}`} className="ms-auto">
              <RiridaMore size={16} />
            </RiridaIconButton>
          </DropdownMenuTrigger>
          <DropdownMenuContent>
            <DropdownMenuItem onSelect={() => openPriceAssignment({ customer, assigned })}>
              {t('Review or change assignment')}
            </DropdownMenuItem>
            <DropdownMenuItem onSelect={() => openPriceAssignment({ customer, assigned, isLifecycle: true })}>
              {retired ? t('Review restoration') : t('Review retirement')}
            </DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      )}
    </li>
  )
}

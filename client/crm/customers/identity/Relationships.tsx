import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/customers/copy.ts'
import { openRelationship } from '#client/crm/customers/identity/openProfileDialogs.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { groupBy } from '#common/core/groupBy.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { canonicalIdOf } from '#common/crm/customers/records.ts'
import { MOST_RELATIONSHIPS, relationshipRoleLabels } from '#common/crm/customers/relationships.ts'

interface RelationshipsProps extends Omit<CustomerSectionProps, 'canEdit'> {
  canEdit: (profile: CustomerSectionProps['customer']) => boolean
}

/** With whom a customer has to do. Each profile keeps its own. */
export function Relationships({ customer, profiles, canEdit }: RelationshipsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { isAdminLike } = useWorkspaceAccess()
  const { records, isLoading, error, reload } = useRecords('CrmRelationship', {
    query: { customer_ids: profiles.map(({ id }) => id), ended_at: null },
    sort: 'created_date',
    limit: MOST_RELATIONSHIPS,
  })
  const isOwn = (id: string) => profiles.some(profile => profile.id === id)
  const between = records.filter(({ from_id, to_id }) => !isOwn(from_id) || !isOwn(to_id))
  const related = between.map(relationship => {
    const from = profiles.find(({ id }) => id === relationship.from_id)
    const own = from ?? profiles.find(({ id }) => id === relationship.to_id)!
    return { relationship, own, isOutgoing: !!from, customer_id: from ? relationship.to_id : relationship.from_id }
  })
  const others = useCustomersOf(related)
  // Customers who were combined may each have brought the same along.
  const shown = groupBy(related, ({ relationship: { role }, isOutgoing, customer_id }) => {
    const other = others.get(customer_id)
    return `${role} ${isOutgoing || role === 'RELATED_TO'} ${other ? canonicalIdOf(other) : customer_id}`
  })
  return (
    <RecordBlock
      title={t('Related people and companies')}
      count={shown.size}
      isWaiting={isLoading && !records.length}
      actions={
        canEdit(customer) &&
        !customer.archived_at && (
          <RiridaIconButton label={t('Add relationship')} onClick={() => openRelationship({ customer })}>
            <RiridaPlus size={16} />
          </RiridaIconButton>
        )
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {related.length > 0 && (
        <ul>
          {[...shown.values()].map(same => {
            const { relationship, own, isOutgoing, customer_id } = same[0]!
            const { id, role } = relationship
            const other = others.get(customer_id)
            const isEither = role === 'RELATED_TO'
            const roleName = pickLanguageText(language, ...relationshipRoleLabels[role])
            const canRemove =
              same.every(each => canEdit(each.own)) && (isOutgoing || isEither) && (role !== 'BRANCH_OF' || isAdminLike)
            return (
              <li key={id} className="flex min-h-row items-center gap-md">
                {/* It reads as it is meant: "Contact for Linden". */}
                {(isOutgoing || isEither) && <span className="shrink-0 text-muted">{roleName}</span>}
                <Link
                  dir="auto"
                  className="min-w-0 truncate"
                  to={createPageUrl('CRM', { section: 'phonebook', customer: customer_id })}
                >
                  {other?.name ?? '…'}
                </Link>
                {!isOutgoing && !isEither && (
                  <span className="min-w-0 truncate text-muted">{`${roleName} · ${t('to this identity')}`}</span>
                )}
                {other?.archived_at && <Badge variant="secondary">{t('Archived')}</Badge>}
                {canRemove && (
                  <RiridaIconButton
                    className="ms-auto"
                    label={`${t('Remove relationship')}: ${other?.name ?? ''}`}
                    onClick={() => openRelationship({ customer: own, relationship })}
                  >
                    <RiridaClose size={16} />
                  </RiridaIconButton>
                )}
              </li>
            )
          })}
        </ul>
      )}
    </RecordBlock>
  )
}

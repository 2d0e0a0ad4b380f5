import type { CrmCustomerKind } from '#common/crm/customers/records.ts'

/** How one customer stands to another, in the order in which people choose. Read from the first to the second. */
export const RELATIONSHIP_ROLES = ['CONTACT_FOR', 'EMPLOYEE_OF', 'BRANCH_OF', 'RELATED_TO'] as const
export type RelationshipRole = (typeof RELATIONSHIP_ROLES)[number]

export const relationshipRoleLabels: Record<RelationshipRole, readonly [string, string, string]> = {
  CONTACT_FOR: ['Contact for', 'رابطِ', 'Şirketteki ilgili kişi'],
  EMPLOYEE_OF: ['Works at', 'کارمندِ', 'Çalıştığı yer'],
  BRANCH_OF: ['Branch of', 'شعبهٔ', 'Şubesi olduğu'],
  RELATED_TO: ['Related to', 'مرتبط با', 'İlişkili'],
}

/** So many a customer can have. */
export const MOST_RELATIONSHIPS = 200

/** What a customer of this kind can be to others. Whoever manages the workspace also says which companies belong together. */
export const rolesFor = (kind: CrmCustomerKind, managesHierarchy: boolean) =>
  RELATIONSHIP_ROLES.filter(role => {
    if (role === 'RELATED_TO') return true
    return role === 'BRANCH_OF' ? kind === 'COMPANY' && managesHierarchy : kind === 'PERSON'
  })

/** Whom it can be about: all but "Related to" is about a company. */
export const kindBeside = (role: RelationshipRole): CrmCustomerKind | undefined =>
  role === 'RELATED_TO' ? undefined : 'COMPANY'

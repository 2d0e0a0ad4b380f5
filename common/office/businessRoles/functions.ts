import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface BusinessRoleWords {
  name: string
  description?: string
  name_fa?: string
  description_fa?: string
  color: string
}
export interface PostHolder {
  role_key: string
  /** The team, or an empty text for a post of the whole workspace. */
  scope_id: string
  user_email: string
}

export const createBusinessRoleDefinition =
  change<(input: BusinessRoleWords & { scope_type: 'WORKSPACE' | 'TEAM' }) => RecordOf<'BusinessRoleDefinition'>>()

/** `base` is the revision that somebody has looked at. */
export const updateBusinessRoleDefinition =
  change<(input: BusinessRoleWords & { role_key: string; base?: string }) => RecordOf<'BusinessRoleDefinition'>>()

/** For one that nobody holds. */
export const deleteBusinessRoleDefinition = change<(input: { role_key: string }) => object>()

/** Appoints somebody. Who leads a team is set in the team, and who heads Systems and Procedures in the organization. */
export const createBusinessRole = change<
  (input: PostHolder & { source?: string }) => RecordOf<'BusinessRoleAssignment'>
>({ cooldownMs: 0 })

export const deleteBusinessRole = change<(input: PostHolder) => object>({ cooldownMs: 0 })

import { useProfiles } from '#client/crm/customers/shared/useProfiles.ts'
import type { RecordOf } from '#common/core/records.ts'

/** How a customer is reached, by any of their profiles: the numbers and addresses of that one come first. */
export function useContactPoints(profile: RecordOf<'CrmCustomer'> | undefined) {
  const { profiles } = useProfiles(profile)
  const others = profiles.filter(({ id }) => id !== profile?.id)
  return (profile ? [profile, ...others] : []).flatMap(({ contact_points }) => contact_points ?? [])
}

import type { RecordOf } from '#common/core/records.ts'

/** By what people tell somebody from another one of the same name: an email address says where they work. */
export const wayToReach = ({ contact_points: points = [] }: Pick<RecordOf<'CrmCustomer'>, 'contact_points'>) =>
  (points.find(({ kind }) => kind === 'EMAIL') ?? points[0])?.value

import type { RecordOf } from '#common/core/records.ts'

/** The number of whoever writes in a conversation, as customers have it too. */
export const numberOf = ({ phone, contact }: Pick<RecordOf<'CrmConversation'>, 'phone' | 'contact'>) => phone ?? contact

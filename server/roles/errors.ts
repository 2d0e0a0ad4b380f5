import { refusal } from '#server/core/errors.ts'

export const accountExists = refusal(409, 'ACCOUNT_EXISTS', '{0}')
export const roleAllowsMore = refusal(403, 'FORBIDDEN', 'This role allows more than you may do yourself.')
export const roleExists = refusal(409, 'ROLE_EXISTS', 'A role named “{0}” already exists.')

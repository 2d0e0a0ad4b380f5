import { z } from 'zod'
import { passwordMeetsPolicy } from '#common/account/passwordPolicy.ts'

export const email = z.string().trim().toLowerCase().max(320)
export const newPassword = z.string().max(1000).refine(passwordMeetsPolicy, 'The password is too weak.')
export const language = z.enum(['en', 'fa', 'tr'])
export const short = z.string().trim().max(200).optional()

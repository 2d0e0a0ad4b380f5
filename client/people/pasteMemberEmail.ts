import type { ClipboardEvent } from 'react'
import { isEmailAddress, normalizeMemberEmail } from '#common/people/memberEmails.ts'

/** Of a pasted "Bea <bea@example.com>" only the address gets into a field for one. Any other text is pasted as it is. */
export const pasteMemberEmail = (set: (email: string) => void) => (event: ClipboardEvent) => {
  const email = normalizeMemberEmail(event.clipboardData.getData('text'))
  if (!isEmailAddress(email)) return
  event.preventDefault()
  set(email)
}

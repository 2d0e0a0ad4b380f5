export const PASSWORD_MIN_LENGTH = 8

/** Which rules a new password keeps, in the order in which people read them. */
export const passwordRuleState = (password = '') => ({
  minimumLength: password.length >= PASSWORD_MIN_LENGTH,
  lowercase: /[a-z]/.test(password),
  uppercase: /[A-Z]/.test(password),
  number: /[0-9]/.test(password),
  special: /[^\p{L}\p{N}\s]/u.test(password),
})

export const passwordMeetsPolicy = (password?: string) => Object.values(passwordRuleState(password)).every(Boolean)

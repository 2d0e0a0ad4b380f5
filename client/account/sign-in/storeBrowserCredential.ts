declare global {
  interface Window {
    PasswordCredential?: new (data: { id: string; password: string }) => Credential
  }
}

/** Offers the browser to remember the password, where it can. Answers whether it was asked. */
export async function storeBrowserCredential(email: string, password: string) {
  const { PasswordCredential } = window
  if (!email || !password || !window.isSecureContext || !PasswordCredential) return false
  await navigator.credentials.store(new PasswordCredential({ id: email, password })).catch(() => {}) // the person is signed in all the same
  return true
}

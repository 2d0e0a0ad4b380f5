/** What a provider has said when it sent the person back to the page of email. `index.html` takes it out of the address. */
type MailApproval = { state: string; code: string; iss?: string } | { state: string; error: 'declined' }

declare global {
  interface Window {
    __riridaMailApproval?: MailApproval
  }
}

export const hasMailApproval = () => !!window.__riridaMailApproval

/** It works once. */
export function takeMailApproval() {
  const approval = window.__riridaMailApproval
  delete window.__riridaMailApproval
  return approval
}

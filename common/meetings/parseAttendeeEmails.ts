/** The addresses in what somebody has typed or pasted, as the product compares them. */
export const parseAttendeeEmails = (text: string) =>
  text
    .toLowerCase()
    .split(/[,;\s]+/)
    .filter(part => part.includes('@'))

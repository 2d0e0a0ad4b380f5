/** What the providers of outside calendars call themselves, in every language. */
export const providerNames: Record<string, string> = { google: 'Google', apple: 'Apple', outlook: 'Outlook' }

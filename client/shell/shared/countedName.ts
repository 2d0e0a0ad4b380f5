/** What an app or a tab is called for those who hear it: "Messenger (3)". */
export const countedName = (name: string, count: number, language: string) =>
  count > 0 ? `${name} (${count.toLocaleString(language)})` : name

/** The first of these names, where people only have to see what it is about. */
export const someNames = (names: readonly string[], most = 10) =>
  names.slice(0, most).join(', ') + (names.length > most ? ' …' : '')

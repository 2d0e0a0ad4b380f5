interface Person {
  email: string
  name?: string | null
}

/** People read names: a model knows them by their addresses, and tends to write these. */
export const callByName = (text: string, people: readonly Person[]) =>
  [...people]
    .sort((one, other) => other.email.length - one.email.length)
    .reduce((said, { email, name }) => {
      if (!name || !said.includes(email)) return said
      return [`${name} (${email})`, `${name} <${email}>`, email].reduce(
        (left, called) => left.replaceAll(called, name),
        said,
      )
    }, text)

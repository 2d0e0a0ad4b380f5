interface Counted {
  deleted_numbers?: readonly number[]
}

/** Numbers of messages that do not count for somebody: those that are deleted, and those that they have deleted for themselves. */
export const goneFor = (counted?: Counted, state?: { hidden_numbers?: readonly number[] }) => [
  ...new Set([...(counted?.deleted_numbers ?? []), ...(state?.hidden_numbers ?? [])]),
]

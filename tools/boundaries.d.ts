/** Why the file `from` may not import the file `to`, if so. */
export function objection(from: string, to: string): string | undefined

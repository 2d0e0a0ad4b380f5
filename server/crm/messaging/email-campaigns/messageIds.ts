interface Place {
  run_id: string
  nr: number
}

/** Mails that come back say to which one: by that its reader is found, also if nobody knows whether it has left. */
export const messageIdOf = ({ run_id, nr }: Place, address: string) => `<${run_id}.${nr}@${address.split('@').at(-1)}>`

export function placeIn(messageId: string): Place | undefined {
  const found = /^<([\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12})\.(\d{1,5})@/.exec(messageId)
  return found ? { run_id: found[1]!, nr: Number(found[2]) } : undefined
}

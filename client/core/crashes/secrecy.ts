const reasons = new Set<string>()

/**
 * While something is open that only the person may read, errors may quote it: as those of `JSON.parse` do, in message and stack. Reports
 * then say neither. `reason` names what is open.
 */
export function keepErrorsSecret(reason: string, isOpen: boolean) {
  if (isOpen) reasons.add(reason)
  else reasons.delete(reason)
}

export const areErrorsSecret = () => reasons.size > 0

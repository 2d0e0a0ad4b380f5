/** For how many days a workspace keeps what was deleted: what its owner has chosen, if that makes sense. */
export const retentionDays = (chosen: unknown) =>
  typeof chosen === 'number' && Number.isInteger(chosen) && chosen >= 1 && chosen <= 365 ? chosen : 30

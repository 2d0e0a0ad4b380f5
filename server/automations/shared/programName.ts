/** How rules call themselves where they ask other programs, so that none answers itself by way of these. */
export const programName = (rules: readonly string[]) => `Ririda-Automations (${rules.join(' ')})`

export const rulesIn = (program: string) => /^Ririda-Automations \((.*)\)$/.exec(program)?.[1]?.split(' ') ?? []

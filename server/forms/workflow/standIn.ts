import { type Reading, replaceIn } from '#server/core/feature.ts'

/** Whoever sends a public form, or signs by a link, may be in another workspace, or in none. */
export const standIn = <C extends Reading>(c: C, workspace: string): C =>
  c.caller.workspace === workspace
    ? c
    : (replaceIn<Reading>(c, { asSystem: c.systemIn(workspace), caller: { ...c.caller, workspace } }) as C)

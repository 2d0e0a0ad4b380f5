import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { RecordThen, RunState } from '#server/automations/runner/runState.ts'
import type { Inside } from '#server/automations/shared/facts.ts'
import type { Around } from '#server/automations/shared/steps.ts'
import type { VariableReader } from '#server/automations/shared/variables.ts'
import type { Changing } from '#server/core/feature.ts'

/** A run that can not go on by itself. */
export type HaltedRun = Pick<RunState, 'event' | 'rule'>

interface RecordKeeper {
  /** Connects a task with the record about which a rule has made it. */
  followTask: (task: string, around: Around) => Promise<void>
  /** A decision hangs on a field of the record that is empty: whoever looks after it hears so. */
  tellOfGap: (c: Changing, workspace: string, run: HaltedRun) => Promise<void>
  /** Whether the record is still that for which a plan began, or somebody has enrolled it. */
  isSame: (event: AutomationEvent, inside: Inside) => Promise<boolean>
  /** The stage or status of the record, as far as it matters whether somebody has changed that, and its customer. */
  stateOf: (event: AutomationEvent, inside: Inside) => Promise<RecordThen>
  /**
   * Whether nobody is to get any more what was meant for its customer then. `MOVED`: it has left the stage or status of which the rule has
   * heard, and all that would follow is past.
   */
  findPast: (event: AutomationEvent, then: RecordThen, inside: Inside) => Promise<'MOVED' | 'OVER' | undefined>
  /** What the record is worth, as this person reads it. Nothing if they do not see that. */
  worthOf: (event: AutomationEvent, person: VariableReader) => Promise<string | undefined>
  /** The person as whom it runs has left: whoever looks after the record hears so. */
  tellOfLeaver: (c: Changing, workspace: string, run: HaltedRun) => Promise<void>
}

let keeper: RecordKeeper | undefined

/** The feature that has the records which events are about (`record_id`) does what follows for them. It stands in its `offerToRules.ts`. */
export const offerRecordKeeper = (offered: RecordKeeper) => void (keeper = offered)

const isAbout = ({ context }: AutomationEvent) => !!context.record_id

export async function followTask(task: string, around: Around) {
  if (isAbout(around.event)) await keeper?.followTask(task, around)
}
export async function tellOfGap(c: Changing, workspace: string, run: HaltedRun) {
  if (isAbout(run.event)) await keeper?.tellOfGap(c, workspace, run)
}
export async function tellOfLeaver(c: Changing, workspace: string, run: HaltedRun) {
  if (isAbout(run.event)) await keeper?.tellOfLeaver(c, workspace, run)
}
export const stateOf = async (inside: Inside, event: AutomationEvent): Promise<RecordThen> =>
  (isAbout(event) && (await keeper?.stateOf(event, inside))) || {}
export const findPast = async (inside: Inside, event: AutomationEvent, then: RecordThen) =>
  isAbout(event) ? keeper?.findPast(event, then, inside) : undefined
export const worthOf = async (event: AutomationEvent, person: VariableReader) =>
  isAbout(event) ? keeper?.worthOf(event, person) : undefined
export const isStillMeant = async (inside: Inside, event: AutomationEvent) =>
  !isAbout(event) || !keeper || keeper.isSame(event, inside)

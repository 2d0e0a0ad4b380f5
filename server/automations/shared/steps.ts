import type { ActionParams, ActionType } from '#common/automations/catalogue/actions.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { ActionResult, AffectedEntity } from '#common/automations/model/run.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { About } from '#server/automations/shared/events.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import type { LocalTime } from '#server/core/jobs/forEachRecord.ts'
import type { Working } from '#server/core/jobs/jobs.ts'

/** What a step works with. */
export interface Around {
  /** In the name of the person as whom the rule runs, with the rights that they have now. */
  c: Changing
  /** The task on which it works, as it is now, if there is one. */
  task?: RecordOf<'Task'>
  event: AutomationEvent
  /** The record of which that tells. */
  about?: About
  /** Who has begun the chain of rules, by e-mail. */
  initiator: string | null
  rule: { id: string; name: string }
  run: string
  /** When its time came: now, or long ago for what is only done to know when the next steps are due. */
  time: Date
  /** What the clocks of the workspace show then. */
  now: LocalTime
  /** What a model has written in an earlier step. */
  answer?: string
  /** The tasks that earlier steps have made, by the ids of these. */
  made: Readonly<Record<string, string>>
  /** What the same step has done when the rule ran before. */
  lastResult: () => Promise<ActionResult | undefined>
}

/** What has come of a step. */
export interface Outcome {
  /** What people read of it, where the rest does not say enough. */
  message?: string
  /** Whom it has asked, by e-mail, who may be somebody else than its texts say. */
  asked?: string
  /** What it has made or changed. */
  affected?: AffectedEntity[]
  /** The task that it has made, on which the next steps work. Null: there is none any more. */
  task?: string | null
  /** What a model has written, for the texts of the next steps. */
  answer?: string
  /** The next steps wait until then. */
  until?: Date
  /** The next steps wait until `goOn` is called with this, which names it among all that runs wait for. */
  awaits?: string
  /** What it has asked of people, if the next steps don't wait for that. */
  asks?: string
  /** The rule ends here, and has not failed. */
  isOver?: boolean
  /** Of a step with two ways on, the one that it takes. */
  way?: 'then' | 'otherwise'
}

interface OfferedStep<Type extends ActionType = ActionType> {
  type: Type
  /**
   * Does it, together with noting that it is done, or not at all. Its texts hold no variables any more. What it refuses is told to those
   * who look after the rule, and the next steps are done all the same.
   */
  run: (params: ActionParams<Type>, around: Around) => Promise<Outcome | void>
  /** Does it for a trial, which takes all of it back and tells what was refused. Nothing is known but the record. */
  rehearse?: (params: ActionParams<Type>, around: Pick<Around, 'c' | 'event'>) => Promise<unknown>
  /** Refuses what could only fail, before a rule with it is at work. */
  check?: (params: ActionParams<Type>, c: Reading) => Promise<void>
  /** What has become of it once the time or the answer has come for which it has made the next steps wait. */
  resume?: (params: ActionParams<Type>, around: Around) => Outcome | Promise<Outcome>
  /** Whether the answer was given to something else than its texts, which name its records as they are by then. It is then asked for again. */
  isOutdated?: (params: ActionParams<Type>, around: Around) => Promise<boolean>
  /** It only says when or where the rule goes on, and is done however late it comes. */
  isOnlyWay?: true
  /** The rule ends where this fails: what follows was meant for the answer. Some steps only count so where somebody was enrolled. */
  mustSucceed?: true | 'ifEnrolled'
  /** Nothing would come any more of what it has asked (`awaits`): whoever was asked need not answer. */
  withdraw?: (awaits: string, c: Changing) => Promise<void>
}

/** Asks a service outside, once: nobody repeats by themselves what may have been done. */
interface OfferedCall<Type extends ActionType = ActionType, Request extends object = object> {
  type: Type
  /** What is asked, as the person may read it. It is stored until there is an answer, so it holds no secrets. */
  prepare: (params: ActionParams<Type>, around: Around) => Promise<Request>
  /** Throws a refusal if the service has said no. Any other error leaves open whether it has done it. */
  call: (
    request: Request,
    around: Pick<Working, 'change' | 'signal'> & { workspace: string },
  ) => Promise<Outcome | void>
  /** Whether the workspace of the caller has such a service. Otherwise nobody is offered the step there. */
  isThere?: (c: Reading) => Promise<boolean>
  /** It may take minutes, as models do. */
  isLong?: true
  /** The rule ends where this fails, or has no clear answer: what follows was meant for it. */
  mustSucceed?: true
}

const offered = new Map<string, OfferedStep | OfferedCall>()

/** Lets rules do something in a feature. It stands in its `offerToRules.ts`, and editors offer only what some feature offers. */
export const offerStep = <Type extends ActionType>(step: OfferedStep<Type>) =>
  void offered.set(step.type, step as unknown as OfferedStep)

/** The same for what a service outside does. */
export const offerCall = <Type extends ActionType, Request extends object>(call: OfferedCall<Type, Request>) =>
  void offered.set(call.type, call as unknown as OfferedCall)

export const findStep = (type: string) => offered.get(type)

/** What rules can do in the workspace of the caller. */
export async function offeredSteps(c: Reading) {
  const steps = [...offered.values()]
  const isThere = await Promise.all(
    steps.map(async step => ('isThere' in step && step.isThere ? step.isThere(c) : true)),
  )
  return steps.filter((_, at) => isThere[at]).map(({ type }) => type)
}

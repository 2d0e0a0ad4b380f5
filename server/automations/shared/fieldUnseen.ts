import type { Unseen } from '#common/automations/model/run.ts'
import { fieldClosed } from '#server/automations/errors.ts'

/** Ends a run where its person does not see what a text should say, or by what to decide. */
export const fieldUnseen = (unseen: Unseen) => fieldClosed().with({ unseen })

import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/automations/connections/functions.ts'
import { listAutomationOffers as offers } from '#common/automations/runs/functions.ts'

const { listAutomationOffers, ...connections } = callable({ ...functions, listAutomationOffers: offers })

/** Rules can do more or less from now on, and the editor offers just that. */
const thenRenewOffers =
  <Input, Answer>(change: (input: Input) => Promise<Answer>) =>
  async (input: Input) => {
    const answer = await change(input)
    await listAutomationOffers({ __fresh: true }).catch(() => {})
    return answer
  }
export const connectAutomationService = thenRenewOffers(connections.connectAutomationService)
export const disconnectAutomationService = thenRenewOffers(connections.disconnectAutomationService)

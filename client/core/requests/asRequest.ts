import { openRequests, type RequestAbout, type RequestName } from '#client/core/requests/openRequests.ts'
import type { RequestFamily } from '#common/core/requests.ts'

/**
 * A call that happens once each time somebody wants it, for what has no form of its own, such as a menu:
 *
 *     export const copyPlant = asRequest('PLANT_COPY', server.copyPlant, ({ plant_id }) => ({ subject: plant_id }))
 */
export const asRequest =
  <Input extends object, Answer>(
    family: RequestFamily,
    call: (input: Input & { __request: RequestName }) => Promise<Answer>,
    about: (input: Input) => Omit<RequestAbout, 'family'> = () => ({}),
  ) =>
  (input: Input) =>
    openRequests.send({ family, ...about(input) }, call, input)

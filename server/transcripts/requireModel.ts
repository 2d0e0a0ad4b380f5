import { openModels } from '#server/assistant/shared/models.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Settings } from '#server/core/settings.ts'

/** Without one nobody writes anything down, and people hear that at once. */
export function requireModel(settings: Settings) {
  if (!openModels(settings).isSetUp) throw new Refusal(409, 'NO_MODEL', 'No model is set up for the assistant.')
}

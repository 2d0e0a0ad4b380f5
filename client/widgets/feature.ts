import type { Feature } from '#client/core/feature.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'

const clearWidgets = async () => {
  const { writeSystemWidgetSnapshot } = await import('#client/core/native/systemWidgets.ts')
  await writeSystemWidgetSnapshot(null)
}

export default {
  start: () => void registerAccountCleanup(clearWidgets, { onWorkspaceSwitch: true }),
} satisfies Feature

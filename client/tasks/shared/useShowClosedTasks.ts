import { usePreference } from '#client/core/device/usePreference.ts'

const isOn = (stored: unknown) => stored === true

/** Whether closed tasks show, on this device and wherever tasks are listed. */
export function useShowClosedTasks() {
  const [isShown, change] = usePreference('ririda.tasks.showClosed.v1', isOn)
  return [isShown, (next: boolean) => change(() => next)] as const
}

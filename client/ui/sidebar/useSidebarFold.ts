import { readFlags, usePreference } from '#client/core/device/usePreference.ts'

/** Whether a part of the sidebar is open on this device, and how people open and close it. */
export function useSidebarFold(name: string) {
  const [closed, changeClosed] = usePreference('ririda:closed-sidebar-sections', readFlags)
  const isOpen = !closed[name]
  return { isOpen, toggle: () => changeClosed(now => ({ ...now, [name]: isOpen })) }
}

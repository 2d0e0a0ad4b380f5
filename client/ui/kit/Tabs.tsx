import './Tabs.css'
import { type ComponentProps, createContext, type ReactNode, use, useId, useMemo } from 'react'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { tabKeys } from '#client/ui/kit/tabKeys.ts'

interface TabsState {
  id: string
  value: string
  onValueChange: (value: string) => void
}

const TabsContext = createContext<TabsState | null>(null)

function useTabs() {
  const tabs = use(TabsContext)
  if (!tabs) throw new Error('Tab, TabList and TabPanel stand in Tabs')
  return tabs
}

interface TabsProps {
  value: string
  onValueChange: (value: string) => void
  /** A TabList with its Tabs, and a TabPanel for each. */
  children: ReactNode
}

export function Tabs({ value, onValueChange, children }: TabsProps) {
  const id = useId()
  const tabs = useMemo(() => ({ id, value, onValueChange }), [id, value, onValueChange])
  return <TabsContext value={tabs}>{children}</TabsContext>
}

export function TabList({ className, ...props }: ComponentProps<'div'> & { 'aria-label': string }) {
  return <div role="tablist" className={classNames('rd-tabs', className)} {...props} />
}

interface TabProps extends ComponentProps<'button'> {
  value: string
  count?: number
}

export function Tab({ value, count, className, children, ...props }: TabProps) {
  const tabs = useTabs()
  const isChosen = value === tabs.value
  return (
    <button
      type="button"
      role="tab"
      id={`${tabs.id}tab-${value}`}
      aria-selected={isChosen}
      aria-controls={isChosen ? `${tabs.id}panel-${value}` : undefined}
      tabIndex={isChosen ? 0 : -1}
      onClick={() => tabs.onValueChange(value)}
      onKeyDown={tabKeys}
      className={classNames('rd-tab', className)}
      {...props}
    >
      {children}
      {count !== undefined && <BadgeNumber>{count}</BadgeNumber>}
    </button>
  )
}

/** Is there only while its tab is chosen. */
export function TabPanel({ value, ...props }: ComponentProps<'div'> & { value: string }) {
  const tabs = useTabs()
  if (value !== tabs.value) return null
  return <div role="tabpanel" id={`${tabs.id}panel-${value}`} aria-labelledby={`${tabs.id}tab-${value}`} {...props} />
}

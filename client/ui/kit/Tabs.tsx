import './Tabs.css'
import {
  Activity,
  type ComponentProps,
  createContext,
  type ReactNode,
  use,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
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
  const { value } = useTabs()
  const list = useRef<HTMLDivElement>(null)
  // Where there is no room for all tabs, the chosen one is in sight. Only the row moves, not the page.
  useLayoutEffect(() => {
    const row = list.current!
    const tab = row.querySelector('[aria-selected=true]')?.getBoundingClientRect()
    const { left, right } = row.getBoundingClientRect()
    if (tab) row.scrollLeft += Math.max(tab.right - right, 0) || Math.min(tab.left - left, 0)
  }, [value])
  return <div ref={list} role="tablist" className={classNames('rd-tabs', className)} {...props} />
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

interface TabPanelProps extends ComponentProps<'div'> {
  value: string
  /** Once opened it stays as it is while other tabs are chosen, with all that somebody has typed. */
  isKept?: boolean
}

/** Is there only while its tab is chosen. */
export function TabPanel({ value, isKept = false, ...props }: TabPanelProps) {
  const tabs = useTabs()
  const isChosen = value === tabs.value
  const [wasOpened, setWasOpened] = useState(isChosen)
  if (isChosen && !wasOpened) setWasOpened(true)
  if (!isChosen && !(isKept && wasOpened)) return null
  return (
    <Activity mode={isChosen ? 'visible' : 'hidden'}>
      <div role="tabpanel" id={`${tabs.id}panel-${value}`} aria-labelledby={`${tabs.id}tab-${value}`} {...props} />
    </Activity>
  )
}

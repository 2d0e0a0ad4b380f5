import './AppNavigation.css'
import { type MouseEvent, type ReactNode, useEffect, useId, useState } from 'react'
import { Link } from 'react-router'
import { readFlags, usePreference } from '#client/core/device/usePreference.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaMenu } from '#client/ui/icons/RiridaMenu.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { SideSheet, SideSheetContent, SideSheetTrigger } from '#client/ui/kit/SideSheet.tsx'
import { useText } from '#client/ui/sidebar/copy.ts'
import { showCurrentRow } from '#client/ui/sidebar/showCurrentRow.ts'
import { SidebarPart } from '#client/ui/sidebar/SidebarPart.tsx'
import { SidebarRow, SidebarRowCount, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import { SidebarSectionTitle } from '#client/ui/sidebar/SidebarSectionTitle.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { directionOf } from '#common/core/text/language.ts'

export interface AppNavigationItem {
  id: string
  label: string
  /** One without an icon stands further in, below the one before it. */
  icon?: RiridaIcon
  count?: number
  isUnread?: boolean
  /** Stands at its end, such as a warning. */
  mark?: ReactNode
}

export interface AppNavigationGroup {
  id: string
  label: string
  /** Closed until somebody opens it, or goes to something in it. */
  collapsible?: boolean
  /** Buttons beside its name. What leads elsewhere closes the sheet of a phone. */
  actions?: ReactNode | ((close: () => void) => ReactNode)
  items: readonly AppNavigationItem[]
}

interface AppNavigationProps {
  /** The app. */
  title: string
  subtitle: string
  groups: readonly AppNavigationGroup[]
  /** The item on which the person is. */
  active: string
  onSelect: (id: string) => void
  /** Where an item leads: people open it in another tab too. */
  addressOf: (id: string) => string
  /** Somebody is about to choose an item, so that what it needs can begin to load. */
  onSelectIntent?: (id: string) => void
  /** Under this name the device keeps which groups are open. */
  storageKey: string
  /** What stands above the groups. */
  leading?: (close: () => void) => ReactNode
  /** On a phone, the one button that opens it. */
  trigger?: ReactNode
}

/** The parts of an app, in groups that people open and close: in the sidebar, and on a phone in a sheet behind a button. */
export const AppNavigation = (props: AppNavigationProps) => <Navigation key={props.storageKey} {...props} />

function Navigation({ title, subtitle, trigger, ...props }: AppNavigationProps) {
  const t = useText()
  const { language } = useLanguage()
  const isPhone = usePhoneLayout()
  const [isOpen, setOpen] = useState(false)
  const close = () => setOpen(false)
  if (!isPhone)
    return (
      <SidebarPart>
        <Groups title={title} close={close} {...props} />
      </SidebarPart>
    )
  return (
    <SideSheet open={isOpen} onOpenChange={setOpen}>
      <SideSheetTrigger>
        {trigger ?? (
          <Button variant="ghost" size="sm" className="-ms-sm">
            <RiridaMenu size={16} />
            {t('Sidebar')}
            <span className="sr-only">{t('{0} sections', title)}</span>
          </Button>
        )}
      </SideSheetTrigger>
      <SideSheetContent side={directionOf(language) === 'rtl' ? 'right' : 'left'} className="app-navigation-sheet">
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
          <DialogDescription>{subtitle}</DialogDescription>
        </DialogHeader>
        <Groups title={title} close={close} {...props} />
      </SideSheetContent>
    </SideSheet>
  )
}

type GroupsProps = Omit<AppNavigationProps, 'subtitle' | 'trigger'> & { close: () => void }

function Groups(props: GroupsProps) {
  const { title, groups, active, onSelect, addressOf, onSelectIntent, storageKey, leading, close } = props
  const t = useText()
  const id = useId()
  const [opened, changeOpened] = usePreference(`${storageKey}:sections`, readFlags)
  const groupOf = (item: string) => groups.find(({ items }) => items.some(each => each.id === item))?.id

  // Whoever goes to something sees where it stands, also if they had closed the group before.
  const current = groupOf(active)
  const [last, setLast] = useState(active)
  if (last !== active) {
    setLast(active)
    if (current && opened[current] === false) queueMicrotask(() => changeOpened(now => ({ ...now, [current]: true })))
  }

  useEffect(() => showCurrentRow([]), [active])

  function follow(event: MouseEvent, item: string) {
    if (event.ctrlKey || event.metaKey || event.shiftKey || event.altKey) return
    event.preventDefault()
    close()
    onSelect(item)
  }

  return (
    <nav aria-label={title} className="app-navigation">
      {leading?.(close)}
      {groups.map(group => {
        const isOpen = opened[group.id] ?? (!group.collapsible || group.id === current)
        const name = t(isOpen ? 'Collapse {0}' : 'Expand {0}', group.label)
        return (
          <section key={group.id} aria-label={group.label}>
            <div className="sidebar-section-head">
              <SidebarSectionTitle
                expanded={isOpen}
                label={group.label}
                aria-label={name}
                title={name}
                aria-controls={`${id}${group.id}`}
                onClick={() => changeOpened(now => ({ ...now, [group.id]: !isOpen }))}
              />
              {typeof group.actions === 'function' ? group.actions(close) : group.actions}
            </div>
            <div id={`${id}${group.id}`} hidden={!isOpen}>
              {isOpen &&
                group.items.map(({ id: item, label, icon: Icon, count, isUnread, mark }) => {
                  const intend = onSelectIntent && (() => onSelectIntent(item))
                  return (
                    <SidebarRow key={item} level={Icon ? 0 : 1} isUnread={isUnread}>
                      <Link
                        to={addressOf(item)}
                        aria-current={item === active ? 'page' : undefined}
                        onPointerEnter={intend}
                        onFocus={intend}
                        onPointerDown={intend}
                        onClick={event => follow(event, item)}
                      >
                        {Icon && <Icon size={16} />}
                        <SidebarRowLabel>{label}</SidebarRowLabel>
                        {mark}
                        <SidebarRowCount count={count || undefined} />
                      </Link>
                    </SidebarRow>
                  )
                })}
            </div>
          </section>
        )
      })}
    </nav>
  )
}

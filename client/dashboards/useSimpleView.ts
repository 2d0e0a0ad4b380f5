/*
 * Reads the SimpleView records of one person and derives from them whether the simple home is on,
 * still due for its introduction, or failed to load. Records are looked up by scope, and a write
 * sends one scope with the revision last seen, then reloads the list so that the flags follow.
 * Where the view is not available, the flags built on it stay false and the record list is empty.
 */
import { useMemo, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { usePreference } from '#client/core/device/usePreference.ts'
import { request } from '#client/core/http/httpClient.ts'
import { isNativeShell } from '#client/core/session/isNativeShell.ts'
import { applySourceRecords, type SimpleViewRecord } from '#common/dashboards/simpleHome.ts'

interface Content {
  /** What the person has seen of it: 0 for what was not there. */
  revision: number
  value: unknown
}

interface Change extends Content {
  scope: string
  introduction?: Content
  dashboard?: Content
  layouts?: SimpleViewRecord[]
  /** New forms of pinned charts and reports. */
  sources?: Content[]
  showSwitchHint?: boolean
}

interface Person {
  id?: string
  simple_view_available?: boolean | null
}

const isPhone = () => /Android|iPhone|iPad|Mobile/.test(navigator.userAgent)
const isTrue = (value: unknown) => value === true
/**
 * One array for all renders, so the memo below keeps returning the same reference while the view
 * is not available.
 */
const noRecords: SimpleViewRecord[] = []

/** The simple home that some people have in place of the ordinary one, with all that they have arranged there. */
export function useSimpleView(user: Person | null | undefined, isPhoneLayout: boolean) {
  const available =
    !isPhoneLayout && !isNativeShell() && !isPhone() && !!user?.id && user.simple_view_available === true
  const list = useRecords('SimpleView', available ? { limit: 500 } : null)
  const [showSwitchHint, changeHint] = usePreference(`simple-view-switch-hint:${user?.id}`, isTrue)
  const [saving, setSaving] = useState(0)

  // Records at hand count as read even when a later load fails. An empty list counts only after
  // loading ended without an error, so a failed first load is not taken for somebody who has
  // arranged nothing.
  const isRead = available && (list.records.length > 0 || (!list.isLoading && !list.error))
  const records = useMemo(() => (available ? applySourceRecords(list.records) : noRecords), [available, list.records])
  const find = (scope: string) => records.find(record => record.scope === scope)
  const revisionOf = (scope: string) => find(scope)?.revision ?? 0
  const needsIntroduction = isRead && find('introduction-v1')?.value !== true

  /** Rejects with status 409 if it was changed elsewhere; the records follow by themselves. */
  async function save({ scope, showSwitchHint, ...change }: Change) {
    // A count, since saves can overlap: with two under way it stands at 2, drops to 1 when the
    // first ends, and busy stays true until the second ends too.
    setSaving(count => count + 1)
    try {
      await request<SimpleViewRecord>('PUT', `/auth/simple-view/${encodeURIComponent(scope)}`, change)
      if (showSwitchHint) changeHint(() => true)
      list.reload()
    } catch (error) {
      // A refused write reloads as well, so that the next attempt can send the current revision.
      list.reload()
      throw error
    } finally {
      setSaving(count => count - 1)
    }
  }

  // A missing mode record leaves the view enabled; only a stored false turns it off.
  return {
    available,
    enabled: isRead && find('mode')?.value !== false,
    needsIntroduction,
    showSwitchHint: available && showSwitchHint,
    dismissSwitchHint: () => changeHint(() => false),
    ready: isRead,
    records,
    busy: saving > 0,
    save,
    // While the introduction is due, the same request marks it as seen, with a revision of its
    // own. A scope without a record sends revision 0.
    setEnabled: (value: boolean, { showSwitchHint = false } = {}) =>
      save({
        scope: 'mode',
        revision: revisionOf('mode'),
        value,
        showSwitchHint,
        introduction: needsIntroduction ? { revision: revisionOf('introduction-v1'), value: true } : undefined,
      }),
    failed: available && !isRead && !!list.error,
    retry: list.reload,
  }
}

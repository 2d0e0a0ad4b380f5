/** What a workspace allows others. */
export interface InteractionSettings {
  /** Others find it when they look for a workspace to connect. */
  searchable: boolean
  receiveRequests: boolean
  /** A new connection begins with everybody, instead of chosen people. */
  defaultFullInteraction: boolean
  blockedWorkspaceIds: readonly string[]
}

/** Under either name. What nobody has decided is allowed. */
export function normalizeInteractionSettings(stored: Record<string, unknown> = {}): InteractionSettings {
  const isOn = (...names: string[]) => names.every(name => stored[name] !== false)
  const blocked = [stored.blocked_workspace_ids, stored.blockedWorkspaceIds].find(Array.isArray)
  return {
    searchable: isOn('searchable'),
    receiveRequests: isOn('receive_requests', 'receiveRequests'),
    defaultFullInteraction: isOn('default_full_interaction', 'defaultFullInteraction'),
    blockedWorkspaceIds: (blocked as string[] | undefined) ?? [],
  }
}

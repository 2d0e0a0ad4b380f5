/** What the owner of a workspace allows, as long as nobody has said otherwise. */
const usual = {
  /** People may ask for what they can not open. */
  request_access: true,
  /** So may people of other workspaces, and guests. */
  request_access_outside_workspace: true,
  /** Whoever may only read something may ask to edit it. */
  request_edit_access_view_only: true,
  make_new_spaces_private: false,
  /** Administrators add and remove the people of private spaces, and hand them over. */
  admins_manage_private_spaces: false,
  admins_manage_private_custom_fields: false,
  /** No link to a file opens it for somebody who is not signed in. */
  private_attachment_links: false,
  account_authenticated_forms: false,
  /** No new links for everybody. */
  block_public_sharing: false,
}
export type SharingSwitch = keyof typeof usual
export type SharingSwitches = Record<SharingSwitch, boolean>

/** The switches as they stand, whatever is stored of them. */
export function readSharingSwitches(security: { advanced_permissions?: object } | null | undefined): SharingSwitches {
  const stored = Object.entries(security?.advanced_permissions ?? {})
  return { ...usual, ...Object.fromEntries(stored.filter(([key, isOn]) => key in usual && typeof isOn === 'boolean')) }
}

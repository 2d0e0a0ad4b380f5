declare module '#client/ui/frame/Slot.tsx' {
  interface Slots {
    /** Below the shops, for those who configure the CRM: how customers pay online. */
    MarketPayments: object
  }
}
export {}

declare module '#client/ui/frame/Slot.tsx' {
  interface Slots {
    /** Cards of the console for those who run the platform: how safe it is, and what holds for the whole service. */
    ConsoleSecurity: object
    ConsoleService: object
  }
}
export {}

import { onScopeDispose } from 'vue'
import type { BusEvents } from './bus-events'

type Name = keyof BusEvents
type Listener<Event extends Name> = (...values: BusEvents[Event]) => void

const listeners = new Map<Name, Listener<never>[]>()

/** The hub through which screens talk to each other. Listeners run at once, in the order in which they were added. */
export const EventBus = {
  emit<Event extends Name>(event: Event, ...values: BusEvents[Event]): void {
    for (const listener of listeners.get(event) ?? []) (listener as Listener<Event>)(...values)
  },
  on<Event extends Name>(event: Event, listener: Listener<Event>): void {
    listeners.set(event, [...(listeners.get(event) ?? []), listener])
  },
  off<Event extends Name>(event: Event, listener: Listener<Event>): void {
    listeners.set(
      event,
      (listeners.get(event) ?? []).filter((other) => other !== listener),
    )
  },
}

/** Listens for as long as the calling component (or effect scope) lives. */
export function onBusEvent<Event extends Name>(event: Event, listener: Listener<Event>): void {
  EventBus.on(event, listener)
  onScopeDispose(() => EventBus.off(event, listener))
}

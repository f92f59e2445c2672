import { onScopeDispose } from 'vue'
import type { BusEvents } from './bus-events'

/** A hub for typed events. Listeners run at once, in the order in which they were added. */
export function createBus<Events extends Record<keyof Events, unknown[]>>() {
  type Listener<Event extends keyof Events> = (...values: Events[Event]) => unknown
  const listeners: { [Event in keyof Events]?: Listener<Event>[] } = {}

  return {
    emit<Event extends keyof Events>(event: Event, ...values: Events[Event]): void {
      for (const listener of listeners[event] ?? []) listener(...values)
    },
    /** The same for listeners that take their time: resolves when the last of them is done. */
    async emitAndWait<Event extends keyof Events>(event: Event, ...values: Events[Event]): Promise<void> {
      await Promise.all((listeners[event] ?? []).map((listener) => listener(...values)))
    },
    /** Listens for as long as the calling component (or effect scope) lives. */
    on<Event extends keyof Events>(event: Event, listener: Listener<Event>): void {
      listeners[event] = [...(listeners[event] ?? []), listener]
      onScopeDispose(() => (listeners[event] = listeners[event]?.filter((other) => other !== listener)))
    },
  }
}

/** The hub through which screens talk to each other. Exercises have one for each place where they are played. */
export const EventBus = createBus<BusEvents>()
export const onBusEvent = EventBus.on

export { CarerFeedTab, ClientFeedTab, MobileFeedTab } from './VisitHistoryFeed'

-- What is new waits in a list before it comes into these indexes, and every search goes through all of that. By default it can grow to 4 MB:
-- while many records come in, each search took several times as long, and also long after, until somebody's short task had to add it all.
alter index record_kind_words_idx set (gin_pending_list_limit = 256); -- kB
alter index record_keys_idx set (gin_pending_list_limit = 256);
alter index record_circle_idx set (gin_pending_list_limit = 256);
alter index record_people_idx set (gin_pending_list_limit = 256);
alter index record_readers_idx set (gin_pending_list_limit = 256);
select gin_clean_pending_list('record_kind_words_idx');

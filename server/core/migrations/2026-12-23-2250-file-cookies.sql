alter table session add column files text unique; -- the hash of what opens files in its name, and nothing else
